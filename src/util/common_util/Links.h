#pragma once

#include <string>

namespace engine {
class Node;
class WebView;
}  // namespace engine

namespace common_util {

/// Shows a page in a web view that fills the node, made once and kept: an address, or the page's own text
/// when `isHtml`. Null where there are no web views, as on the desktop.
engine::WebView* openUrl(engine::Node& node, const std::string& page, bool isHtml = false);

/// Opens the screen for rules and help, one paragraph a line.
void openComContentUI(const std::string& desc);
/// Opens the line for comments on the world boss.
void openComInputUI();

}  // namespace common_util

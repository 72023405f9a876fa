/*
 * Opens pages inside a node and the comment line on the scene. The web view is remembered in the
 * node's extra data, so a second page loads into the first view.
 */
#include "util/common_util/Links.h"

#include "engine/Engine.h"
#include "engine/system/Phone.h"
#include "engine/system/WebView.h"
#include "ui/common/ComInputUI.h"

namespace common_util {
namespace {

constexpr const char* kWebView = "__webView";

engine::WebView* getWebView(engine::Node& node) {
  if (auto* known = node.getExData(kWebView).toObject<engine::WebView>()) return known;
  const auto made = engine::phone().makeWebView();
  if (!made) return nullptr;
  // The size is taken once, when the view is made; a later call doesn't fit it to the node again.
  made->setContentSize(node.getContentSize());
  node.addChild(made);
  node.setExData(kWebView, made.get());
  return made.get();
}

}  // namespace

engine::WebView* openUrl(engine::Node& node, const std::string& page, bool isHtml) {
  engine::WebView* view = getWebView(node);
  if (!view) return nullptr;
  if (isHtml) {
    view->loadHtml(page);
  } else {
    view->loadUrl(page);
  }
  return view;
}

void openComInputUI() { std::make_shared<ComInputUI>()->addToScene(); }

}  // namespace common_util

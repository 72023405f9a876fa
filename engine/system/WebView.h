#pragma once

#include <string>

#include "engine/scene/Node.h"

namespace engine {

/// A web page that the phone shows over the scene, where this node is. Pages are scaled to fit.
class WebView : public Node {
 public:
  virtual void loadUrl(const std::string& address) = 0;
  virtual void loadHtml(const std::string& page) = 0;
};

}  // namespace engine

#pragma once

#include <string>

#include "ui/common/UIer.h"

/// One web page over the scene. Only phones show web pages.
class WebViewUI : public UIer {
 public:
  WebViewUI();
  /// Elsewhere than on phones a toast says that there is nothing to see, and the screen stays away.
  void addToScene(int z = UIZorder::Dialog);
  void initWebView(const std::string& address);

 private:
  std::shared_ptr<engine::Widget> page_;
};

#pragma once

#include "ui/common/UIer.h"

/// The notice board, a web page. It lies below the login screen until the page had time to come.
class ContentView : public UIer {
 public:
  ContentView();
  void addToScene() { UIer::addToScene(-1); }
};

#pragma once

#include <memory>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {
class CheckBox;
class ListView;
class Node;
class Panel;
class Widget;
}  // namespace engine

class RadioDecorator;

/// The list of all servers over the login screen, the newest first, in pages of twenty.
class ServerPicker : public engine::Object {
 public:
  /// `chosen` runs when the player has chosen a server.
  ServerPicker(engine::Node& layout, engine::Callback chosen);

  void open();
  void close();
  /// Marks the chosen server.
  void highlight();

 private:
  void choose(int position);
  void showTabs();
  void showPage(int page);
  void addLine(int left, int right);
  void fillCell(engine::Widget& cell, int position);

  engine::Callback chosen_;
  std::shared_ptr<engine::Panel> panel_;
  std::shared_ptr<engine::ListView> lstServers_;
  std::shared_ptr<engine::ListView> lstTabs_;
  std::shared_ptr<engine::CheckBox> tab_;
  std::shared_ptr<engine::Panel> recommended_;
  std::shared_ptr<engine::Panel> lastChosen_;
  std::shared_ptr<engine::Panel> line_;
  RadioDecorator* tabs_ = nullptr;
  std::vector<engine::Weak<engine::Widget>> cells_;
};

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/common/UIer.h"

namespace engine {
class ScrollView;
}

/// The looks of one kind, as a window offers them.
struct LookShelf {
  struct Group {
    int type;           // rows of `RoleResConfig` that have it
    const char* title;  // null for the whole kind without a title
  };
  int kind;  // an `E_ROLE_SHAPE_TYPE`
  std::vector<Group> groups;
  const char* missing;        // says that the player doesn't own the chosen one
  bool ownedFirst = true;     // then come those that he can activate
  bool canGoWithout = false;  // another tap on the chosen one takes it off
};

/// Base of the windows in which the player chooses how others see him. Their looks stand in rows below the
/// titles of their groups. A tap chooses one, or activates what a companion has brought.
///
/// In the layout the view holds the scroll "lv", the models "panTitle" and "panItem" for its rows, and
/// "panChosen", which names the chosen look and counts down how long it lasts.
class LooksUI : public UIer {
 protected:
  LooksUI(const std::string& className, const std::string& layout, const std::string& view);

  /// Lists a shelf, in an order that stays until the next time. Its rows are as wide as the model.
  void offer(const LookShelf& shelf, int chosen, std::shared_ptr<engine::Widget> model);
  /// Brings the first one that the player can activate into view.
  void jumpToWaiting();
  /// Shows everything as it is now, in its place.
  void showLooks();
  int getChosen() const { return chosen_; }
  engine::Widget& getView() const { return *view_; }

  virtual void showPicture(engine::Widget& cell, int look) = 0;
  virtual void showChosen() = 0;

 private:
  /// A title, or some looks.
  struct Row {
    std::string title;
    std::vector<int> looks;
    bool operator==(const Row&) const = default;
  };

  void addGroup(const LookShelf::Group& group);
  bool isOwned(int look) const;
  bool canActivate(int look) const;
  void showRow(engine::Widget& cell, const Row& row);
  void showLook(engine::Widget& cell, int look);
  void onSecondEvent() override;
  void updateSelected(int look);
  void onBtnConfirmClicked();

  LookShelf shelf_{};
  int chosen_ = 0;
  std::vector<Row> rows_;
  std::shared_ptr<engine::Widget> view_;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<engine::Widget> panTitle_;
  std::shared_ptr<engine::Widget> model_;
};

#pragma once

#include <memory>
#include <string>

#include "types/AttendantData.h"
#include "ui/common/UIer.h"

namespace engine {
class ScrollView;
}

/// A page on which the player chooses one of his companions, with a tab for each race. Its layout is made of
/// `ui/attendant/pickPage.xml`.
class CompanionPickPage : public UIer {
 protected:
  /// Race 0 shows them all, and all tabs.
  CompanionPickPage(const std::string& className, BaseCom* owner, const std::string& layout, int race);

  /// The buttons of the companion's row, and whether it shows what its next star costs.
  virtual void showButtons(engine::Widget& row, const AttendantPtr& companion) = 0;
  void showCompanions();

 private:
  void showCompanion(engine::Widget& row, const AttendantPtr& companion, std::size_t index);

  int race_;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<engine::Widget> panItem_;
  std::shared_ptr<engine::Widget> txtEmpty_;
};

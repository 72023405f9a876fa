#include "GameClass.h"
#include "framework/Buttons.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/guide/story/StoryStep.h"
#include "ui/role/PlayerDB.h"
#include "ui/zone/ZoneCom.h"

namespace {

/// The player says what his companion is to call him.
class SelectNickView : public StoryStep {
 public:
  SelectNickView();

 private:
  void choose(const std::string& name);

  std::shared_ptr<engine::Widget> _btn1;
  std::shared_ptr<engine::Widget> _btn2;
};

SelectNickView::SelectNickView() : StoryStep("SelectNickView") {
  loadFullCsb("ui/guide/SelectNick.csb");
  setViewType(ViewType::modal);
  const bool isMale = Game->playerDB->getGender() == 1;
  const std::string parent = isMale ? "粑粑" : "麻麻";
  const std::string friendly = isMale ? "小哥哥" : "小姐姐";
  bindWidgetList(*_root, {
                             {"panMain/btn1", _btn1, {this, [this, parent] { choose(parent); }}},
                             {"panMain/btn2", _btn2, {this, [this, friendly] { choose(friendly); }}},
                         });
  setTitleString(*_btn1, parent);
  setTitleString(*_btn2, friendly);
}

void SelectNickView::choose(const std::string& name) {
  Game->zoneCom->setDefaultNick(name);
  Game->zoneCom->c2sSetNickToMe(name);
  endStep();
}

}  // namespace

static const ScreenEntry screenEntry("ui.guide.story.SelectNickView", "SelectNickView",
                                     [] { Game->storyCom->openSelectNick(); });

void StoryExecutor::openSelectNick() { std::make_shared<SelectNickView>()->addToScene(UIZorder::PopWin); }

/*
 * Offers two forms of address that depend on the player's gender, and hands the chosen one to
 * `zoneCom` before the step ends. Each word serves both as the button's title and as the name that
 * is set, so the player gets just what he reads. No timer is set here: the step waits for a
 * choice.
 */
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

  std::shared_ptr<engine::Widget> btn1_;
  std::shared_ptr<engine::Widget> btn2_;
};

SelectNickView::SelectNickView() : StoryStep("SelectNickView") {
  loadFullCsb("ui/guide/SelectNick.csb");
  setViewType(ViewType::modal);
  // Every value but 1 gets the second pair of words, 0 included.
  const bool isMale = Game->playerDB->getGender() == 1;
  const std::string parent = isMale ? "粑粑" : "麻麻";
  const std::string friendly = isMale ? "小哥哥" : "小姐姐";
  // The handlers copy the words, because these locals are gone by the time a button is pressed.
  bindWidgetList(*root_, {
                             {"panMain/btn1", btn1_, {this, [this, parent] { choose(parent); }}},
                             {"panMain/btn2", btn2_, {this, [this, friendly] { choose(friendly); }}},
                         });
  setTitleString(*btn1_, parent);
  setTitleString(*btn2_, friendly);
}

void SelectNickView::choose(const std::string& name) {
  Game->zoneCom->setDefaultNick(name);
  Game->zoneCom->c2sSetNickToMe(name);
  endStep();
}

}  // namespace

static const ScreenEntry selectNickViewEntry("ui.guide.story.SelectNickView", "SelectNickView",
                                             [] { Game->storyCom->openSelectNick(); });

void StoryExecutor::openSelectNick() { std::make_shared<SelectNickView>()->addToScene(UIZorder::PopWin); }

/*
 * Shows the developer console, in which a command is typed or picked from the list of DelegateGm.
 * A click or an arrow key leads to select, which puts the command into the field, where it can
 * still be changed. Sending raises the text to capitals, hands it to DelegateGm::sendGm and closes
 * the screen. Another button sends the whole GmCmdConfig table instead.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/GmCmdConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "framework/TextInput.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/gm/DelegateGm.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The developer console: commands to type or to choose.
class GmInputUI : public UIer {
 public:
  GmInputUI();

 private:
  void onEnter() override;
  void onKey(const engine::Value& key);
  void showCommands();
  void select(int command);
  void onSendClicked();
  void onExecuteOutClicked();

  // An index into getGmList, or -1 while nothing is chosen.
  int selected_ = -1;
  std::shared_ptr<engine::TextField> tfInput_;
  std::shared_ptr<engine::ScrollView> lvGM_;
  // The pattern from which showList makes the rows.
  std::shared_ptr<Widget> panGmItem_;
};

GmInputUI::GmInputUI() : UIer("GmInputUI") {
  loadFullCsb("ui/gm/GmPanel.csb");
  bindWidgetList(*root_, {
                             {"panRoot", {this, [this] { destroy(); }}},
                             {"panMain/tfInput", tfInput_},
                             {"panMain/lvGM", lvGM_},
                             {"panMain/panGmItem", panGmItem_},
                             {"panMain/btnSend", {this, [this] { onSendClicked(); }}},
                             {"panMain/btnOut", {this, [this] { onExecuteOutClicked(); }}},
                         });
  TextInput::of(*tfInput_);
  // The console may open before these modules exist, hence the checks. Both labels are written
  // once, so the guide's number is the one at the moment of opening; 0 means that no step shows.
  const int guide = Game->opCom ? Game->opCom->getCurGuideId() : 0;
  const std::string player = Game->playerDB ? Game->playerDB->getPlayerUid().print() : "";
  write(*root_,
        {{"panMain/labGuide", engine::formatText("当前引导ID:%s", guide ? std::to_string(guide) : "无")},
         {"panMain/labUid", engine::formatText("玩家id:%s", player)}});
  engine::events().listen(engine::EngineEvent::kKeyPressed,
                          {this, [this](const engine::Value& key) { onKey(key); }}, *this);
  redrawOn({{{}, [this] { showCommands(); }}});
}

void GmInputUI::onEnter() {
  UIer::onEnter();
  // The field takes the keyboard at once, so that one can type without tapping it first.
  tfInput_->attachWithIME();
}

/// Escape closes it as it closes every screen.
void GmInputUI::onKey(const engine::Value& key) {
  const int last = static_cast<int>(DelegateGm::getGmList().size()) - 1;
  const std::string& name = key.toText();
  if (name == "Return" || name == "Keypad Enter") onSendClicked();
  // The ends hold and don't wrap around. With nothing chosen, Up takes the first command and Down
  // the last; of 46 commands that is number 45, where a further Down stays.
  if (name == "Up") select(std::max(selected_ - 1, 0));
  if (name == "Down") select(selected_ < 0 ? last : std::min(selected_ + 1, last));
}

void GmInputUI::showCommands() {
  const auto commands = DelegateGm::getGmList();
  const auto show = [this](Widget& row, const DelegateGm::Command& command, std::size_t index) {
    const int number = static_cast<int>(index);
    write(row, {{"labGm", command.commond}, {"labGmDes", command.des}});
    // While selected_ is -1 no row matches, and none is marked.
    get<Widget>(row, "select").setVisible(number == selected_);
    bindClickFunc(row, {this, [this, number] { select(number); }});
  };
  showList<DelegateGm::Command>(*lvGM_, *panGmItem_, {commands.begin(), commands.end()}, {this, show});
}

// The number must lie within the list, as nothing here checks it; onKey clamps it, and the rows
// pass their own index. What was typed before is replaced.
void GmInputUI::select(int command) {
  selected_ = command;
  tfInput_->setString(DelegateGm::getGmList()[static_cast<std::size_t>(command)].commond);
  // Drawn after selected_ has changed, because the rows compare themselves with it.
  showCommands();
  CellWindow::of(*lvGM_)->jumpToItem(static_cast<std::size_t>(command));
}

void GmInputUI::onSendClicked() {
  std::string text = tfInput_->getString();
  // Just the letters a to z change, 97 becoming 65, so the bytes of Chinese text stay intact.
  // Words for the server are raised too: "-add gold 5000" leaves as "ADD GOLD 5000".
  std::ranges::transform(text, text.begin(),
                         [](char letter) { return letter >= 'a' && letter <= 'z' ? letter - 32 : letter; });
  DelegateGm::sendGm(text);
  destroy();
}

/// The commands that the table keeps, one after another.
void GmInputUI::onExecuteOutClicked() {
  // These go out as they are written, without capitals being made, so a client command in the
  // table must already match its entry in DelegateGm exactly.
  for (const GmCmdConfigRow& row : GmCmdConfig.getRows()) DelegateGm::sendGm(row.command);
  destroy();
}

}  // namespace

static const ScreenEntry gmInputUIEntry("ui.gm.GmInputUI", "GmInputUI", [] { Game->openGMView(); });

void GameClass::openGMView() {
  // A second call while the console is open leaves that one, with its text, as it is.
  if (!uiManager->isOpen("GmInputUI")) std::make_shared<GmInputUI>()->addToScene(UIZorder::TipsHeight);
}

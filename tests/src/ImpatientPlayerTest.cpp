#include <algorithm>
#include <array>
#include <deque>
#include <map>
#include <regex>
#include <set>

#include "config/FuncListConfig.h"
#include "config/GameSystemConfig.h"
#include "config/ItemConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "engine/scene/Director.h"
#include "engine/text/Label.h"
#include "lib/protocol/Frame.h"
#include "support/ScriptedNetwork.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/common/ScreenEntry.h"
#include "util/common_util/Numbers.h"

namespace {

using engine::Value;
using engine::Vec2;
using engine::Widget;

Vec2 middleOf(const Widget& widget) {
  return widget.convertToWorld({widget.getContentWidth() / 2, widget.getContentHeight() / 2});
}

/// Somebody with everything, who taps twice on all that he finds and is elsewhere before the answer has come.
/// Whatever a request takes from him must have stood before him when he tapped.
class ImpatientPlayerTest : public TapTest {
 protected:
  ImpatientPlayerTest();

  /// From each screen on, to wherever its buttons lead.
  void playAll();
  /// He has come to all that links open by his taps as well.
  void expectDoors();
  /// From here on the server answers what costs something only after 7 s. By then he has tapped once more, or
  /// closed the window.
  void slowDown();

 private:
  void playFrom(const ScreenEntry::Screen& entry);

  /// What he has seen of a screen when he taps on a button there.
  struct Glance {
    std::string button;
    bool isQuestion = false;
    std::string texts;
  };
  using Amounts = std::map<std::pair<int, int>, std::int64_t>;  // by type and subtype

  void getRich();
  static Amounts amountsOf(const server::Player& player);
  void watch(int command);
  void compare(int command, const Amounts& before, const Amounts& after);

  /// A button by its names up to its screen; of a question also by what has asked it.
  Glance lookAt(const Widget& button) const;
  std::string windowOf(const Widget& button) const;
  void readAround(const Widget& button);
  Widget* findNewButton();
  void tapTwice(Widget& button);
  void leaveWindow();
  void goHome();

  // --- with late answers ---
  void tapLate(Widget& button);
  void pay(Widget& button);
  void tapOn(Widget& button);
  static Widget* findYes();
  void hearAnswer(const std::string& button, bool hasClosed);

  engine::Weak<engine::Node> home_;
  bool isTaken_ = false;                                          // to a screen that he hasn't opened himself
  std::set<std::string> found_;                                   // screens, by his taps
  std::set<std::string> known_{"settingUI//panMain/btnChange/"};  // buttons; that one leads out of the game
  Glance glance_;
  std::string tapped_;  // the window whose button has heard the last tap
  std::string asker_;
  std::map<int, std::deque<Glance>> sent_;  // by command, until the server has answered

  bool isSlow_ = false;
  bool isWaiting_ = false;         // for what a tap does
  std::vector<int> paid_;          // commands that have cost something since the last tap
  std::vector<Triple> gains_;      // that the client has heard of since then
  std::set<std::string> windows_;  // that have opened meanwhile
  engine::Weak<Widget> dear_;      // has cost something in the window in front
};

ImpatientPlayerTest::ImpatientPlayerTest() : home_(Game->getNowScenceObj()) {
  skipTales();
  getRich();
  std::vector<int> commands;
  for (const auto& [command, act] : server_->commands) commands.push_back(command);
  std::ranges::for_each(commands, [this](int command) { watch(command); });
  const auto onOpen = [this](const Value& screen) {
    if (!isTaken_) found_.insert(screen["name"].toText());
    windows_.insert(screen["name"].toText());
  };
  engine::events().listen(GlobalEvent::VIEW_OPEN_EVENT, {this, onOpen});
  engine::events().listen("CMD_CLICK_EVENT", {this, [this](const Value& click) {
                                                tapped_ = windowOf(*click["addr"].toObject<Widget>());
                                              }});
  server_->onRequest = [this, before = server_->onRequest](const Frame& request) {
    before(request);
    sent_[request.command].push_back(glance_);
  };
}

void ImpatientPlayerTest::getRich() {
  constexpr double kMuch = 1e7;
  constexpr double kPlenty = 1000;
  for (int id = 0; id <= E_CURRENCY_ATTR::ASSESTS_20; ++id) setAmount(E_ROLE_ATTR_TYPE::ASSETS, id, kMuch);
  for (const int id : {E_ROLE_RECOVER_ATTR::VIT, E_ROLE_RECOVER_ATTR::MANA}) {
    setAmount(E_ROLE_ATTR_TYPE::RECOVER, id, kPlenty);
  }
  for (const ItemConfigRow& item : ItemConfig.getRows()) server_.player().grant({tools(item.tid, kPlenty)});
  play(1);
}

// --- what he pays ---

ImpatientPlayerTest::Amounts ImpatientPlayerTest::amountsOf(const server::Player& player) {
  Amounts amounts;
  for (const Value& each : player.listAmounts().items()) {
    const int type = each["type"].toInt<int>();
    const bool isSpent = type == E_ROLE_ATTR_TYPE::ASSETS || type == E_ROLE_ATTR_TYPE::RECOVER;
    if (isSpent) amounts[{type, each["subtype"].toInt<int>()}] = each["value"].toInt();
  }
  for (const Value& each : player.listTools().items()) {
    amounts[{E_ROLE_ATTR_TYPE::TOOL, each["tid"].toInt<int>()}] = each["num"].toInt();
  }
  for (const Value& each : player.listResources().items()) {
    amounts[{E_ROLE_ATTR_TYPE::RESOURCE, each["id"].toInt<int>()}] = each["num"].toInt();
  }
  return amounts;
}

void ImpatientPlayerTest::watch(int command) {
  server_->behaviours[command] = {.delay = 1.5};
  server_->commands[command] = [this, command, act = server_->commands[command]](server::Player& player,
                                                                                 const Value& request) {
    const Amounts before = amountsOf(player);
    const Value reply = act(player, request);
    if (&player == &server_.player()) compare(command, before, amountsOf(player));
    return reply;
  };
}

/// Whether he has read the amount. A question may also name more: the price has fallen since.
bool isRead(const std::string& texts, std::int64_t amount, bool isQuestion) {
  static const std::regex number(R"(\d+(\.\d+)?(万|亿)?)");
  for (std::sregex_iterator found(texts.begin(), texts.end(), number), end; found != end; ++found) {
    const std::string text = found->str();
    if (text == std::to_string(amount) || text == common_util::unitConvert(amount)) return true;
    if (isQuestion && !(*found)[2].matched && std::stod(text) > static_cast<double>(amount)) return true;
  }
  return false;
}

void ImpatientPlayerTest::compare(int command, const Amounts& before, const Amounts& after) {
  if (isSlow_) {
    const auto isLess = [&after](const auto& amount) {
      const auto left = after.find(amount.first);
      return left == after.end() ? amount.second > 0 : left->second < amount.second;
    };
    if (!isWaiting_ || std::ranges::none_of(before, isLess)) return;
    paid_.push_back(command);
    return ScriptedNetwork::get().stall();
  }
  std::deque<Glance>& sent = sent_[command];
  if (sent.empty()) return;  // another player, or the server itself
  const Glance glance = sent.front();
  sent.pop_front();
  for (const auto& [kind, amount] : before) {
    const auto left = after.find(kind);
    const std::int64_t paid = amount - (left == after.end() ? 0 : left->second);
    const bool showsByPicture = paid <= 1;
    EXPECT_TRUE(showsByPicture || isRead(glance.texts, paid, glance.isQuestion))
        << command << " takes " << paid << " of {" << kind.first << ", " << kind.second << "} after a tap on "
        << glance.button << ", who reads: " << glance.texts;
  }
}

// --- what he does ---

ImpatientPlayerTest::Glance ImpatientPlayerTest::lookAt(const Widget& button) const {
  Glance glance;
  for (const engine::Node* node = &button; node; node = node->getParent()) {
    const auto* const screen = dynamic_cast<const UIer*>(node);
    glance.button = (screen ? screen->getClassName() : node->getName()) + "/" + glance.button;
    if (!screen || screen->getViewType() == ViewType::pageScr) continue;
    glance.isQuestion = screen->getClassName() == "ModalDialog" || screen->getClassName() == "ComTipUI";
    if (glance.isQuestion) glance.button += " of " + asker_;
    break;
  }
  return glance;
}

std::string ImpatientPlayerTest::windowOf(const Widget& button) const {
  const std::string path = lookAt(button).button;
  return path.substr(0, path.find('/'));
}

/// What a question leaves out may stand on the button that asks it.
void ImpatientPlayerTest::readAround(const Widget& button) {
  const std::string asked = std::exchange(glance_, lookAt(button)).texts;
  if (glance_.isQuestion) glance_.texts = asked;
  engine::Node* screen = button.getParent();
  while (screen->getParent() && screen->getParent() != home_.get()) screen = screen->getParent();
  visitShown(*screen, [this](engine::Node& node) {
    if (const auto* label = dynamic_cast<const engine::Label*>(&node))
      glance_.texts += label->getString() + " ";
  });
}

/// The first one that a finger would reach, or the last of a question, which is its yes. Of those that are
/// alike, such as the cells of a list, he tries one. Windows he closes by the back key.
Widget* ImpatientPlayerTest::findNewButton() {
  Widget* found = nullptr;
  visitShown(*home_.get(), [&](engine::Node& node) {
    auto* const widget = dynamic_cast<Widget*>(&node);
    if (!widget || !widget->isTouchEnabled() || !widget->isEnabled()) return;
    if (widget->getName() == "btnClose") return;
    const Glance glance = lookAt(*widget);
    if ((found && !glance.isQuestion) || known_.contains(glance.button)) return;
    if (engine::touches().findTopmost(middleOf(*widget)) == widget) found = widget;
  });
  return found;
}

void ImpatientPlayerTest::tapTwice(Widget& button) {
  constexpr double kDoubleClick = 0.4;
  readAround(button);
  known_.insert(glance_.button);
  if (!glance_.isQuestion) asker_ = glance_.button;
  const engine::Weak<Widget> kept = &button;
  const Vec2 place = middleOf(button);
  const std::string window = windowOf(button);
  tap(button);
  game_.engine.play(kDoubleClick, 0.1);
  if (kept && kept->isRunning()) readAround(*kept.get());
  tapped_.clear();
  engine::touches().began(0, place);
  engine::touches().ended(0, place);
  EXPECT_TRUE(tapped_.empty() || tapped_ == window || window == "LoadingWait")
      << "the second tap on " << glance_.button << " is one in " << tapped_;
  game_.engine.play(0.4, 0.2);
}

void ImpatientPlayerTest::leaveWindow() {
  Widget* const dear = dear_.get();
  dear_ = {};
  const bool isThere = dear && dear->isRunning() && engine::touches().findTopmost(middleOf(*dear)) == dear;
  const engine::Weak<Widget> left = isThere ? dear : nullptr;
  const std::string name = isThere ? lookAt(*dear).button : "";
  if (isThere) pay(*dear);
  constexpr int kMost = 3;  // the loading wait and a question may lie above
  for (int i = 0; i == 0 || (i < kMost && left && left->isRunning()); ++i) {
    Game->uiManager->popShowUILayer2();
    play(0.2);
  }
  if (!paid_.empty()) hearAnswer(name, !left || !left->isRunning());
}

// --- with late answers ---

void ImpatientPlayerTest::slowDown() {
  isSlow_ = true;
  for (auto& [command, behaviour] : server_->behaviours) behaviour.delay = 0;
  engine::events().listen(GlobalEvent::GAIN_AWARD_11111, {this, [this](const Value& gain) {
                                                            std::ranges::copy(gainsOf(gain["gain_list"]),
                                                                              std::back_inserter(gains_));
                                                          }});
}

void ImpatientPlayerTest::tapOn(Widget& button) {
  tap(button);
  game_.engine.play(0.2, 0.1);
}

/// That of the question in front.
Widget* ImpatientPlayerTest::findYes() {
  Widget* yes = nullptr;
  for (const char* question : {"ModalDialog", "ComTipUI"}) {
    UIer* const open = Game->uiManager->getLayer(question);
    if (!open) continue;
    visitShown(*open, [&yes](engine::Node& node) {
      auto* const widget = dynamic_cast<Widget*>(&node);
      const bool isButton = widget && widget->isTouchEnabled() && widget->isEnabled();
      if (isButton && engine::touches().findTopmost(middleOf(*widget)) == widget) yes = widget;
    });
  }
  return yes;
}

/// As far as it takes until something is paid, with all questions.
void ImpatientPlayerTest::pay(Widget& button) {
  constexpr double kShow = 1;  // that comes before some requests
  isWaiting_ = true;
  gains_.clear();
  tapOn(button);
  if (Widget* const yes = paid_.empty() ? findYes() : nullptr) tapOn(*yes);
  if (paid_.empty()) game_.engine.play(kShow, 0.2);
  isWaiting_ = !paid_.empty();
}

void ImpatientPlayerTest::tapLate(Widget& button) {
  constexpr double kPatience = 6;  // by then the loading wait has gone
  const std::string name = lookAt(button).button;
  known_.insert(name);
  const engine::Weak<Widget> kept = &button;
  pay(button);
  if (paid_.empty()) return;
  const std::size_t payments = paid_.size();
  game_.engine.play(kPatience, 0.5);
  if (kept && kept->isRunning() && engine::touches().findTopmost(middleOf(*kept.get())) == kept.get()) {
    dear_ = kept;
    tapOn(*kept.get());
    if (Widget* const yes = findYes()) tapOn(*yes);
    game_.engine.play(1, 0.2);
    EXPECT_EQ(paid_.size(), payments) << name << " is paid twice, by " << paid_.back();
  }
  hearAnswer(name, false);
}

/// What it has brought is told by toasts or a window of its own, or in the one where he has asked for it.
void ImpatientPlayerTest::hearAnswer(const std::string& button, bool hasClosed) {
  constexpr int kLooks = 30;  // wheels turn first
  isWaiting_ = false;
  paid_.clear();
  windows_.clear();
  ScriptedNetwork::get().goOn();
  game_.engine.play(0.1, 0.1);
  const std::vector<Triple> gains = gains_;  // others come with what follows by itself
  std::string told;
  for (int i = 0; i < kLooks; ++i) {
    game_.engine.play(0.2, 0.1);
    visitShown(*Game->getNowScenceObj(), [&told](engine::Node& node) {
      if (const auto* label = dynamic_cast<const engine::Label*>(&node)) told += label->getString() + " ";
    });
  }
  std::erase_if(windows_,
                [](const std::string& name) { return name == "TipsView" || name == "LoadingWait"; });
  for (const Triple& gain : gains) {
    const std::string name = Game->attrCom->getName(gain);
    const bool isCounted = !hasClosed && isRead(told, static_cast<std::int64_t>(gain.amount), false);
    EXPECT_TRUE(!windows_.empty() || isCounted || told.find(name) != std::string::npos)
        << button << " doesn't tell of " << name << (hasClosed ? ": it has closed" : "");
  }
}

/// Out of battles and whatever else has a scene of its own.
void ImpatientPlayerTest::goHome() {
  if (home_ && home_->isRunning()) return;
  if (home_) {
    engine::director().popScene();
    Game->setNowScenceObj(home_.get());
    Game->setScenceIdx(SCENCE_ID::PLATEFORM);
  } else {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
  }
  play(0.2);
  home_ = Game->getNowScenceObj();
}

void ImpatientPlayerTest::playAll() {
  // What players don't get to see, or only outside the game.
  constexpr std::array kOthers{"ui.debugger.", "ui.gm.", "ui.slgMapEdite.", "ui.login.", "ui.update."};
  for (const auto& [path, entry] : ScreenEntry::all()) {
    const auto isHere = [&path = path](const char* folder) { return path.starts_with(folder); };
    if (std::ranges::none_of(kOthers, isHere)) playFrom(entry);
  }
}

void ImpatientPlayerTest::playFrom(const ScreenEntry::Screen& entry) {
  constexpr int kMost = 400;
  goHome();
  isTaken_ = true;
  entry.open();
  game_.engine.play(1.8, 0.3);
  isTaken_ = false;
  bool hasWaited = false;  // for what is still to come
  for (int i = 0; i < kMost; ++i) {
    goHome();
    game_.engine.frame(0.01);  // what has changed is drawn
    if (Widget* const button = findNewButton()) {
      isSlow_ ? tapLate(*button) : tapTwice(*button);
      hasWaited = false;
    } else if (Game->uiManager->isHasPopUi()) {
      leaveWindow();
    } else if (!std::exchange(hasWaited, true)) {
      game_.engine.play(2, 0.2);
    } else {
      break;
    }
  }
  UIer* const left = Game->uiManager->getLayer(entry.className);
  if (left && entry.className != "HudView" && entry.className != "HomeView") left->destroy();
}

/// Places of the home view open nothing. Of the HUD's rows of functions he has tried one; its own test taps
/// all.
void ImpatientPlayerTest::expectDoors() {
  isTaken_ = true;
  for (const GameSystemConfigRow& row : GameSystemConfig.getRows()) {
    if (std::ranges::count(FuncListConfig.getRows(), row.id, &FuncListConfigRow::gamesystem_id) > 0) continue;
    goHome();
    const auto opened = listen(GlobalEvent::VIEW_OPEN_EVENT);
    Game->gameSystemCom->gotoById(static_cast<int>(row.id));
    game_.engine.play(3, 0.3);  // some ask first and then let a curtain fall
    const auto isFound = [this](const Value& screen) { return found_.contains(screen["name"].toText()); };
    EXPECT_TRUE(opened->empty() || std::ranges::any_of(*opened, isFound))
        << "no button leads to " << row.name;
    Game->uiManager->closeAllView();
  }
}

TEST_F(ImpatientPlayerTest, PaysForWhatHeHasRead) {
  playAll();
  expectDoors();
}

TEST_F(ImpatientPlayerTest, PaysOnceAndHearsOfAllThatComesLate) {
  slowDown();
  playAll();
}

}  // namespace

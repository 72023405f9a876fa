/*
 * Ties a button to one of the game's systems: a tap enters it or tells why it is closed, and the
 * lock, the shading and the red dot follow its state. `bindSystem` attaches a `SystemButton`,
 * whose event listeners lead to `lookAgain`, and that gathers them into one `look` by a timer.
 * `holdNotices` puts off the looks that certain notices cause and makes up for them when it lets
 * go.
 */
#include "ui/common/SystemButton.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "engine/Engine.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Badge.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/WidgetLooks.h"

using engine::Value;
using engine::Widget;

namespace {

/// Looks again at most once a frame, and not before its widget is in the running scene.
class SystemButton : public engine::Object {
 public:
  // The cast to a reference throws when the node isn't a `Widget`.
  SystemButton(engine::Node& button, const Jump& way, const engine::Callback& open)
      : button_(dynamic_cast<Widget&>(button)),
        way_(way),
        open_(open),
        kind_(systemKind(Game->gameSystemCom->getGameSystemData(way.system).m_type)) {
    bindClickFunc(button_, {this, [this] { enter(); }});
    lookAgainOn(GlobalEvent::on_system_state_update);
    lookAgainOn(GlobalEvent::ON_SYSTEM_OPEN);
    // Without a function that counts what waits, `look` never touches the dot, so these events
    // would change nothing.
    if (kind_.waiting) {
      lookAgainOnNotice(GlobalEvent::NOTIFY_HUD);
      for (const Value& change : kind_.waitingChangesOn) {
        // This event is a text too, so it has to be tested before the general case, which can't be
        // held back. Entries that are no text are left to `onNotice`, which compares them with the
        // command that has come.
        if (change == Value(GlobalEvent::on_dungeon_data_update)) {
          lookAgainOnNotice(change.toText());
        } else if (change.isText()) {
          lookAgainOn(change.toText());
        }
      }
      const auto onNotice = [this](const Value& command) {
        if (std::ranges::count(kind_.waitingChangesOn, command) > 0) lookAgain();
      };
      engine::events().listen(GlobalEvent::ON_NOTICE, {this, onNotice});
    }
    look();
  }

  void hold(bool held) {
    isHeld_ = held;
    // However many notices came while held, the mark leads to one look, and it is cleared with
    // that.
    if (!held && std::exchange(isDue_, false)) lookAgain();
  }

 private:
  bool isOpen() const { return Game->gameSystemCom->isOpenBySystemId(way_.system); }

  void enter() {
    if (!isOpen()) {
      const std::string condition = Game->gameSystemCom->getSystemOpenConditionStr(way_.system);
      Game->tipMsg(condition.empty() ? stringCfgCom.content("common_not_open") : condition);
    } else if (open_) {
      open_();
    } else {
      Game->gameSystemCom->jump(way_);
    }
  }

  void lookAgainOn(const std::string& event) {
    engine::events().listen(event, {this, [this](const Value&) { lookAgain(); }});
  }
  void lookAgainOnNotice(const std::string& event) {
    const auto onNotice = [this](const Value&) {
      // When not held, the mark is cleared, since the look that follows covers everything so far.
      isDue_ = isHeld_;
      if (!isHeld_) lookAgain();
    };
    engine::events().listen(event, {this, onNotice});
  }
  void lookAgain() {
    // While the timer runs, further events change nothing: `look` reads the state when it fires,
    // so it sees what they all brought.
    if (!next_.isRunning()) next_ = button_.doSthDelay({this, [this] { look(); }}, 0);
  }

  void look() {
    constexpr std::uint8_t kClosed = 155;
    const bool isOpen = this->isOpen();
    for (const auto& child : button_.getChildren()) {
      if (child->getName() == "imgLock") {
        child->setVisible(!isOpen);
      } else {
        setWidgetDarkVal(*child, !isOpen, kClosed);
      }
    }
    auto* dot = engine::find<Widget>(button_, "panRed");
    if (!dot || !kind_.waiting) return;
    // A closed system counts as 0, so its dot doesn't call the player to something he can't enter.
    const std::int64_t waiting = isOpen ? kind_.waiting() : 0;
    // A dot with a "txt" inside gets the number; one without only shows or hides.
    if (engine::find<engine::Text>(*dot, "txt")) {
      showBadge(*dot, waiting);
    } else {
      dot->setVisible(waiting > 0);
    }
  }

  Widget& button_;
  Jump way_;
  engine::Callback open_;
  const SystemKind& kind_;
  engine::Timer next_;
  bool isHeld_ = false;
  bool isDue_ = false;  // a notice has come meanwhile
};

}  // namespace

void bindSystem(Widget& button, E_SYSTEM_TYPE::Type type, const engine::Callback& open) {
  const int id = GameSystemCom::getFirstId(type);
  bindSystem(button, Jump{id, Game->gameSystemCom->getGameSystemData(id).page}, open);
}

void bindSystem(Widget& button, const Jump& way, const engine::Callback& open) {
  button.attach<SystemButton>(way, open);
}

void holdNotices(engine::Node& root, bool held) {
  root.traverseChildren([held](engine::Node& node) {
    if (auto* const button = node.getPart<SystemButton>()) button->hold(held);
    return true;
  });
}

/*
 * Scrolls news about caves across the map in lanes. SlgBaseCom::showCaveLogNotify turns a log into
 * text, opens the view if it is not open yet and passes the line to addLog, which queues it.
 * sendNext moves the front of the queue onto a quiet lane. While no lane is quiet the lines wait,
 * and a timer tries again after 0.2 seconds, so they leave in the order they came.
 */
#include <deque>
#include <string>
#include <utility>

#include "GameClass.h"
#include "config/LanguageConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/ColorMarks.h"
#include "framework/Texts.h"
#include "ui/common/Lanes.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr float kLaneHeight = 34;

/// Lets what happens at the caves cross the map. What lies below stays usable.
class CCSlgLogNotify : public UIer {
 public:
  CCSlgLogNotify()
      : UIer("CCSlgLogNotify", Game->slgCom),
        lanes_(get<Widget>(loadFullCsb("ui/slg/slgContest/CCSlgLogNotify.csb"), "panLanes"), kLaneHeight) {
    constexpr double kLook = 0.2;
    setViewType(ViewType::partScr);
    setDark(false);
    setTouchListener({});
    tick_ = schedule({this, [this](double) { sendNext(); }}, kLook);
  }

  /// The words stand on a copy of one of the layout's panels.
  void addLog(const char* panel, const std::string& words) {
    waiting_.emplace_back(panel, words);
    sendNext();
  }

 private:
  // Sends at most one line per call, so a backlog drains one line per tick. addLog calls it too,
  // which spares a line the wait for the timer when a lane is quiet.
  void sendNext() {
    constexpr double kSpeed = 90;
    const auto lane = waiting_.empty() ? std::nullopt : lanes_.findQuietLane();
    if (!lane) return;
    // Copied rather than referenced, because pop_front destroys the pair before its words are
    // used.
    const auto [panel, words] = waiting_.front();
    waiting_.pop_front();
    Widget& model = get<Widget>(*root_, panel);
    lanes_.send(model, parseTable(get<engine::Text>(model, "txt"), words),
                {.speed = kSpeed, .after = 0, .lane = lane});
  }

  Lanes lanes_;
  std::deque<std::pair<const char*, std::string>> waiting_;
  // Declared last and so destroyed first, before the queue and the lanes that its callback uses.
  engine::Timer tick_;
};

constexpr const char* kUsual = "panTpl";
constexpr const char* kConquest = "panConquest";

/// The words take the places "%s" of the row, whatever they say themselves.
std::string describeLog(const Value& log) {
  constexpr std::string_view kPlace = "%s";
  std::string text = LanguageConfig.content(log["lan_id"].toInt());
  std::size_t from = 0;
  for (const Value& each : log["content_list"].items()) {
    const std::size_t place = text.find(kPlace, from);
    if (place == std::string::npos) break;
    const std::string word = escapeMarks(each.print());
    text.replace(place, kPlace.size(), word);
    // Searching resumes behind the inserted word: "%s took %s" with "a%s" becomes "a%s took %s",
    // and the next search starts at 3 and finds the place at 9. Surplus words are dropped, surplus
    // places stay in the text.
    from = place + word.size();
  }
  return text;
}

}  // namespace

static const ScreenEntry ccSlgLogNotifyEntry("ui.slg.slgContest.CCSlgLogNotify", "CCSlgLogNotify", [] {
  const auto notify = std::make_shared<CCSlgLogNotify>();
  notify->addToScene(UIZorder::Highest);
  notify->addLog(kConquest, "听雨楼 攻破 昆仑山，洞天易主");
});

/// Only over the map.
void SlgBaseCom::showCaveLogNotify(const Value& log) {
  constexpr int kHasFallen = 174;
  // Away from the map a log is dropped, not kept for later.
  if (!Game->slgMapCom->isInSlgMap()) return;
  if (!isOpen("CCSlgLogNotify")) std::make_shared<CCSlgLogNotify>()->addToScene(UIZorder::Highest);
  if (auto* const notify = getView<CCSlgLogNotify>("CCSlgLogNotify")) {
    notify->addLog(log["lan_id"].toInt() == kHasFallen ? kConquest : kUsual, describeLog(log));
  }
}

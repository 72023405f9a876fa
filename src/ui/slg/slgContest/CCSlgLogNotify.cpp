#include <deque>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/LanguageConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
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
constexpr int kLanes = 3;

/// Lets what happens at the caves cross the map, in one lane after the other. What lies below stays usable.
class CCSlgLogNotify : public UIer {
 public:
  CCSlgLogNotify()
      : UIer("CCSlgLogNotify", Game->slgCom),
        lanes_(get<Widget>(loadFullCsb("ui/slg/slgContest/CCSlgLogNotify.csb"), "panLanes"), kLaneHeight) {
    constexpr double kPause = 2;  // by the next turn of a lane its line has come in as a whole
    setViewType(ViewType::partScr);
    setDark(false);
    setTouchListener({});
    tick_ = schedule({this, [this](double) { sendNext(); }}, kPause);
  }

  void addLog(const std::string& words) {
    waiting_.push_back(words);
    if (sent_ == 0) sendNext();
  }

 private:
  void sendNext() {
    constexpr double kCrossing = 12;
    if (waiting_.empty()) return;
    Widget& model = get<Widget>(*_root, "panTpl");
    auto& text = get<engine::Text>(model, "txt");
    lanes_.send(model, parseTable(text, waiting_.front()),
                {.seconds = kCrossing, .after = 0, .lane = sent_++ % kLanes});
    waiting_.pop_front();
  }

  Lanes lanes_;
  std::deque<std::string> waiting_;
  int sent_ = 0;
  engine::Timer tick_;
};

/// The words take the places "%s" of the row.
std::string describeLog(const Value& log) {
  std::string text = LanguageConfig.content(log["lan_id"].toInt());
  for (const Value& word : log["content_list"].items()) {
    const std::size_t place = text.find("%s");
    if (place == std::string::npos) break;
    text.replace(place, 2, word.print());
  }
  return text;
}

}  // namespace

static const ScreenEntry screenEntry("ui.slg.slgContest.CCSlgLogNotify", "CCSlgLogNotify", [] {
  const auto notify = std::make_shared<CCSlgLogNotify>();
  notify->addToScene(UIZorder::Highest);
  notify->addLog("听雨楼 攻破 昆仑山，洞天易主");
});

/// Only over the map.
void SlgBaseCom::showCaveLogNotify(const Value& log) {
  if (!Game->slgMapCom->isInSlgMap()) return;
  if (!isOpen("CCSlgLogNotify")) std::make_shared<CCSlgLogNotify>()->addToScene(UIZorder::Highest);
  if (auto* const notify = getView<CCSlgLogNotify>("CCSlgLogNotify")) notify->addLog(describeLog(log));
}

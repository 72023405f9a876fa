/*
 * Builds a card from one story row, runs it by timers and ends the step when it closes. The
 * constructor binds the widgets first, since picture, title and animation all work on them, then
 * starts one sound and sets two delays, for music with voice and for closing. A tap on the panel
 * closes the card sooner through the same `close`, which stops both sounds before the story goes
 * on.
 */
#include "GameClass.h"
#include "config/StoryConfig.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/guide/story/StoryStage.h"
#include "ui/guide/story/StoryStep.h"
#include "util/common_util/Sound.h"
#include "util/common_util/Text.h"

using engine::Text;
using engine::Widget;
namespace action = engine::action;

namespace {

/// The card of a new chapter: its number and name in a column, before a picture of what is to come.
class ChapterView : public StoryStep {
 public:
  explicit ChapterView(const StoryConfigRow& step);

 private:
  void writeTitle(const std::string& title);
  void appear();
  void playSounds();
  void close();

  // A reference, not a copy: `playSounds` reads it seconds after the constructor has returned, so
  // the row must outlive the view.
  const StoryConfigRow& step_;
  std::shared_ptr<Widget> panTxt_;
  std::shared_ptr<Text> txt1_;
  std::shared_ptr<Text> txt2_;
  std::shared_ptr<engine::ImageView> bg1_;
  int gong_ = 0;
  // Stays 0 until `playSounds` starts a voice, and for good if the step has none; `close` passes
  // it on either way.
  int voice_ = 0;
};

ChapterView::ChapterView(const StoryConfigRow& step) : StoryStep("ChapterView"), step_(step) {
  constexpr double kSound = 4.3;
  constexpr double kShown = 8;
  loadFullCsb("ui/story/ChapterView.csb");
  bindWidgetList(*root_, {
                             {"panel", {this, [this] { close(); }}},
                             {"panel/panTxt", panTxt_},
                             {"panel/txt1", txt1_},
                             {"panel/txt2", txt2_},
                             {"panel/bg1", bg1_},
                         });
  common_util::stopPreEffect();
  gong_ = common_util::playSound("sound/301.mp3");
  bg1_->loadTexture(engine::formatText("gameres/guide/%s.png", step_.bg[0].print()));
  writeTitle(step_.content);
  appear();
  // Music and voice begin after 4.3 seconds, which leaves them 3.7 until the card closes by itself
  // at 8.
  doSthDelay({this, [this] { playSounds(); }}, kSound);
  doSthDelay({this, [this] { close(); }}, kShown);
}

/// "第三章 云栖竹海": the first word, a gap, and the second.
void ChapterView::writeTitle(const std::string& title) {
  const auto words = common_util::split_string(title, " ");
  float length = 0;
  const auto add = [&](const Text& model, const std::string& character) {
    const auto text = engine::copyOf(model);
    text->setString(character);
    text->setAnchorPoint({0.5F, 1});
    length += text->getContentHeight();
    panTxt_->addChild(text);
  };
  const auto addWord = [&](const Text& model, std::size_t word) {
    // A title of one word gets no second part; words after the second are never written.
    if (word >= words.size()) return;
    for (const std::string& character : common_util::stringSplitToTable(words[word])) add(model, character);
  };
  addWord(*txt1_, 0);
  add(*txt1_, " ");
  addWord(*txt2_, 1);

  // Centres the column: in a panel 600 high, characters of 400 in all start at (600 + 400) / 2 =
  // 500 and end at 100. The anchor is at the top, so `y` is lowered after each is placed. The loop
  // moves all children of the panel, but `length` counts only those added above.
  float y = (panTxt_->getContentHeight() + length) / 2;
  for (const auto& text : panTxt_->getChildren()) {
    text->setPosition({panTxt_->getContentWidth() / 2, y});
    y -= text->getContentHeight();
  }
}

/// The strip with the words rises out of the mist.
void ChapterView::appear() {
  constexpr double kRise = 1.5;
  const engine::Vec2 place = panTxt_->getPosition();
  panTxt_->setPosition(place - engine::Vec2{0, 100});
  panTxt_->setOpacity(0);
  panTxt_->runAction(
      action::together({action::moveTo(kRise, place, action::sineOut), action::fadeIn(kRise)}));
}

void ChapterView::playSounds() {
  playStoryMusic(step_.bgm);
  const std::string voice = getStorySound(step_.sound);
  if (!voice.empty()) voice_ = common_util::playSound(voice);
}

void ChapterView::close() {
  common_util::stopEffect(gong_);
  common_util::stopEffect(voice_);
  endStep();
}

}  // namespace

static const ScreenEntry chapterViewEntry("ui.guide.story.ChapterView", "ChapterView", [] {
  Game->storyCom->openChapterView(*StoryConfig.find(1020008));
});

void StoryExecutor::openChapterView(const StoryConfigRow& step) {
  std::make_shared<ChapterView>(step)->addToScene(UIZorder::PopWin);
}

/*
 * Offers one button for each story id found in `StoryConfig`; a tap hands the id to
 * `Game->storyCom` and removes the screen. The constructor builds the whole grid from the config,
 * so nothing is refreshed later. `openStorySelect` puts the screen into the scene, and the entry
 * registered at the end leads there too.
 */
#include <set>

#include "GameClass.h"
#include "config/StoryConfig.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Buttons.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/story/StoryExecutor.h"
#include "util/component/RecordList.h"

using engine::Widget;

namespace {

/// All stories, for whoever works on them.
class StorySel : public UIer {
 public:
  StorySel();

 private:
  void play(int story);

  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> btn_;
};

StorySel::StorySel() : UIer("StorySel", Game->storyCom) {
  loadFullCsb("ui/guide/storySelect.csb");
  bindWidgetList(*root_, {{"panMain/lv", lv_}, {"panMain/btn", btn_}});
  // Each row is one step, so several rows can share a story id. The set keeps one of each and
  // sorts them upward.
  std::set<int> stories;
  for (const StoryConfigRow& row : StoryConfig.getRows()) stories.insert(static_cast<int>(row.story_id));
  showList(*lv_, *btn_, std::vector<int>(stories.begin(), stories.end()),
           {this,
            [this](Widget& button, int story) {
              setTitleString(button, std::to_string(story));
              bindClickFunc(button, {this, [this, story] { play(story); }});
            }},
           {.perRow = 5, .cell = {110, 60}});
}

void StorySel::play(int story) {
  Game->storyCom->run(story, {}, true);
  destroy();
}

}  // namespace

static const ScreenEntry storySelEntry("ui.guide.story.StorySel", "StorySel",
                                       [] { Game->storyCom->openStorySelect(); });

void StoryExecutor::openStorySelect() { std::make_shared<StorySel>()->addToScene(); }

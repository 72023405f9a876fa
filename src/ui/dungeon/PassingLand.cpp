/*
 * Moves a stage's ground and the things beside the road to the left at one speed, in endless loops
 * of actions. start() sets the stage, the ground and both panels of things going, and may be
 * called again, since running moves are stopped first. The ground repeats one stretch, while each
 * panel of things calls moveThings() again at the end of its way and gets new random things there.
 */
#include "ui/dungeon/PassingLand.h"

#include "config/DungeonConfig.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Display.h"
#include "ui/common/WidgetList.h"

namespace action = engine::action;
using engine::get;
using engine::ImageView;
using engine::Widget;

namespace {

// Ground and things both divide their distance by this, so they keep pace: 1300 units take 5
// seconds.
constexpr float kSpeed = 260;  // units a second

/// One of the things that the stage's land has, somewhere along the panel.
void chooseThing(Widget& panel, const std::vector<Pair>& things) {
  auto& group = get<Widget>(panel, "grpImg");
  group.setVisible(!things.empty());
  if (things.empty()) return;
  engine::Random& chance = engine::randomSource();
  const auto& [picture, isDouble] =
      things[static_cast<std::size_t>(chance.whole(0, static_cast<std::int64_t>(things.size()) - 1))];
  auto& first = get<ImageView>(group, "imgDes1");
  auto& second = get<ImageView>(group, "imgDes2");
  for (ImageView* image : {&first, &second}) {
    image->loadTexture(engine::formatText("battle/map/%d.png", picture));
  }
  const float width = first.getContentWidth();
  second.setVisible(isDouble > 0);
  second.setPositionX(2 * width);
  group.setContentWidth(isDouble > 0 ? 2 * width : width);
  constexpr std::int64_t kFirstPlace = 100;
  constexpr std::int64_t kLastPlace = 500;
  group.setPosition({static_cast<float>(chance.whole(kFirstPlace, kLastPlace)),
                     static_cast<float>(chance.real(0, panel.getContentHeight()))});
}

}  // namespace

PassingLand::PassingLand(engine::Node& panel) {
  bindWidgetList(panel, {
                            {"panBgGrp", panBgGrp_},
                            {"panDesContent1", panDesContent1_},
                            {"panDesContent2", panDesContent2_},
                        });
  // Read before anything moves, since start() needs the place from the layout later, when the
  // panel has long left it.
  firstPlace_ = panDesContent1_->getPositionX();
}

void PassingLand::start(int stage) {
  stage_ = stage;
  moveGround(DungeonConfig.bg1(stage));
  moveThings(*panDesContent1_, firstPlace_);
  // The second panel starts a screen's width to the right and follows the first.
  moveThings(*panDesContent2_, display().size.width);
}

/// The pictures move by the width of one and start again, which nobody sees.
void PassingLand::moveGround(const std::string& picture) {
  float width = 0;
  const float scale = panBgGrp_->getScaleX();
  const auto images = engine::family<ImageView>(*panBgGrp_, "bg");
  for (std::size_t i = 0; i < images.size(); ++i) {
    images[i]->loadTexture(picture);
    const float own = images[i]->getContentWidth();
    images[i]->setPositionX(static_cast<float>(i) * own);
    // The pictures are measured inside the group, but the group moves in its parent's units, hence
    // the scale: 800 at a scale of 1.5 makes a way of 1200. The last picture's width counts, so
    // they should all be equally wide.
    width = own * scale;
  }
  const float y = panBgGrp_->getPositionY();
  const auto goBack = [this, y] { panBgGrp_->setPosition({0, y}); };
  panBgGrp_->stopAllActions();
  goBack();
  // Without a width the move would take no time, and repeating it forever would make no sense.
  if (width <= 0) return;
  panBgGrp_->runAction(action::repeatForever(
      action::sequence({action::moveTo(width / kSpeed, {-width, y}), action::call({this, goBack})})));
}

void PassingLand::moveThings(Widget& panel, float from) {
  const float width = display().size.width;
  chooseThing(get<Widget>(panel, "panDes1"), DungeonConfig.dec_1(stage_));
  chooseThing(get<Widget>(panel, "panDes2"), DungeonConfig.dec_2(stage_));
  panel.stopAllActions();
  panel.setPositionX(from);
  // The time comes from the whole way, so the speed is the same from any start: on a screen 1300
  // wide, 2600 units from the right edge take 10 seconds and 1300 units from zero take 5. Later
  // rounds start at the right edge and read stage_ afresh for their things.
  panel.runSeq({action::moveTo((from + width) / kSpeed, {-width, panel.getPositionY()}),
                action::call({this, [this, &panel, width] { moveThings(panel, width); }})});
}

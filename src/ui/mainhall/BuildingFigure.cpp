/*
 * Chooses the effect for a place of the home view from its row and from the stores, and plays it
 * on one spine under the place's node. refresh() compares the name from getAnimationName() with
 * shown_ and calls show() only on a change. playShow() lends the spine to another effect and holds
 * refresh() back through isPlaying_ until that ends. The node and the row are kept as references
 * and must outlive the figure.
 */
#include "ui/mainhall/BuildingFigure.h"

#include <algorithm>

#include "GameClass.h"
#include "config/EffMgrConfig.h"
#include "config/HomeViewConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "types/HallBuildingType.h"
#include "ui/common/ColorComp.h"
#include "ui/common/Spine.h"
#include "ui/mainhall/BuildingWork.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"

namespace {

constexpr const char* kFirstStage = "01";  // in the names of effects that have several

/// By how much has gathered there.
const char* getStage(const CityOutput& output) {
  // Where nothing can be stored the share counts as 0, which avoids a division by zero. Of 100, a
  // store of 20 gives "02", 80 still gives "03", and 81 gives "04".
  const double full =
      output.most > 0 ? static_cast<double>(output.stored) / static_cast<double>(output.most) : 0;
  if (full <= 0) return kFirstStage;
  if (full <= 0.3) return "02";
  return full <= 0.8 ? "03" : "04";
}

// Only the first "01" is replaced, so "mill_01" with "03" becomes "mill_03". A name without it
// comes back unchanged. The string is taken by value, so the text of the config stays as it was.
std::string withStage(std::string effect, const char* stage) {
  const std::size_t place = effect.find(kFirstStage);
  if (place != std::string::npos) effect.replace(place, 2, stage);
  return effect;
}

/// The protagonist reads or writes while something is researched.
std::string getDeskEffect(const std::string& atRest) {
  const UpgradeQueue& queue = Game->ccBuildingCom->getQueue(E_UPGRADE_KIND::TECH);
  const auto isBusy = [&queue](int tree) {
    return queue.getTime(Game->ccBuildingCom->getTechJob(tree).id).left > 0;
  };
  // When both trees have a job running, tree 2 wins.
  if (isBusy(2)) return "tpm_kanshu";
  return isBusy(1) ? "tpm_huafu" : atRest;
}

}  // namespace

int getHighestBuilding(const HomeViewConfigRow& config) {
  const auto levelOf = [](std::int64_t id) {
    return Game->ccBuildingCom->getBuildingData(static_cast<int>(id)).lv;
  };
  // Of several at the same level the first wins: levels 3, 5, 5 give the second building. An empty
  // list yields end(), which must not be read.
  const auto highest = std::ranges::max_element(config.sub_buildings, {}, levelOf);
  return highest == config.sub_buildings.end() ? 0 : static_cast<int>(*highest);
}

BuildingFigure::BuildingFigure(engine::Node& place, const HomeViewConfigRow& config)
    : place_(place), config_(config) {
  refresh();
}

// The places with rules of their own are tested before is_can_upgrade, so that field doesn't
// matter for them. The test for an empty list has to come before front() and back().
std::string BuildingFigure::getAnimationName() const {
  const int type = static_cast<int>(config_.id);
  if (config_.spine.empty()) return "";
  const std::string& first = config_.spine.front();
  if (type == E_BUILDING::DAOHANG) return Game->playerDB->getGender() == 2 ? config_.spine.back() : first;
  if (type == E_BUILDING::TARNPOMELI) return getDeskEffect(first);
  if (const int tree = getTreeOfBuilding(type)) {
    // A tree whose job is waiting shows the first stage, and otherwise the second; unlike output,
    // research has no finer steps.
    return Game->ccBuildingCom->getTechJob(tree).isWaiting() ? first : withStage(first, "02");
  }
  if (config_.is_can_upgrade != 1) return first;
  const int building = getHighestBuilding(config_);
  const std::string& effect =
      SlgBuildLvConfig.anmation(Game->ccBuildingCom->getBuildingData(building).getLvid());
  const bool isProducing = Game->ccBuildingCom->getOutputResource(building) != 0;
  return isProducing ? withStage(effect, getStage(Game->ccBuildingCom->getBuildingOutput(building))) : effect;
}

void BuildingFigure::refresh() {
  // What changes in the stores during a show isn't lost, since the end of the show calls refresh()
  // again.
  if (isPlaying_) return;
  // An unchanged name is left alone, or each refresh would start the animation from the beginning.
  if (const std::string effect = getAnimationName(); effect != shown_) show(effect);
  constexpr float kWhole = 10000;
  // The scale is set even when the effect stays the same, because a new level can change the size
  // alone. The config counts in ten-thousandths: 12000 gives 1.2.
  const int building = config_.is_can_upgrade == 1 ? getHighestBuilding(config_) : 0;
  if (!spine_ || building == 0) return;
  const std::int64_t lvid = Game->ccBuildingCom->getBuildingData(building).getLvid();
  spine_->setScale(static_cast<float>(SlgBuildLvConfig.scale(lvid)) / kWhole);
}

void BuildingFigure::show(const std::string& effect) {
  const EffMgrConfigRow* row = EffMgrConfig.find(effect);
  // An unknown effect leaves the figure and shown_ as they are, so the next refresh() tries again.
  if (!row) return;
  // Two effects from the same file need just another animation on the spine that is there; a
  // different file needs a new spine in its place.
  if (spine_ && EffMgrConfig.file_name(shown_) == row->file_name) {
    spine_->changeAnimation(row->anim_name, true);
  } else {
    if (spine_) spine_->removeSelf();
    const auto spine = Spine::create(effect);
    place_.addChild(spine);
    spine->fixParentCenterPos();
    spine_ = spine.get();
  }
  shown_ = effect;
}

void BuildingFigure::playShow(const std::string& effect) {
  if (!spine_ || isPlaying_) return;
  // show() may put a new spine in place of this one, so the scale is read before and given to
  // whichever spine stands there afterwards.
  const float scale = spine_->getScaleX();
  show(effect);
  spine_->setScale(scale);
  isPlaying_ = true;
  const auto goOn = [this] {
    // The flag must fall first, or refresh() would return at once and the figure would stay in the
    // effect of the show.
    isPlaying_ = false;
    refresh();
  };
  spine_->playAnimationOnce(EffMgrConfig.anim_name(effect), false, {this, goOn});
}

void BuildingFigure::flash() {
  if (!spine_) return;
  constexpr float kFrame = 1.0F / 24;
  static const std::vector<ColorComp::Key> whitening{
      {.t = 0}, {.t = 0.125, .f = 0.5F}, {.t = 0.375, .f = 0.85F}};
  // The keys lie one frame apart, so the last is at 8 / 24, about 0.33. The fourth frame is a
  // flash in between: k jumps from 0.19 to 1 there and falls back to 0.44 before it climbs again.
  static const std::vector<ColorComp::Key> outOfTheDark{{.t = 0, .k = 0},
                                                        {.t = 1 * kFrame, .k = 0.06F, .b = 48 / 255.0F},
                                                        {.t = 2 * kFrame, .k = 0.13F, .b = 96 / 255.0F},
                                                        {.t = 3 * kFrame, .k = 0.19F, .b = 144 / 255.0F},
                                                        {.t = 4 * kFrame, .k = 1, .f = 0.75F},
                                                        {.t = 5 * kFrame, .k = 0.44F, .b = 143 / 255.0F},
                                                        {.t = 6 * kFrame, .k = 0.63F, .b = 95 / 255.0F},
                                                        {.t = 7 * kFrame, .k = 0.89F, .b = 48 / 255.0F},
                                                        {.t = 8 * kFrame}};
  auto& colors = ColorComp::decorate(*spine_.get());
  // The second run starts from the end of the first, after a tiny delay and not inside the
  // callback itself.
  const auto comeBack = [this, &colors] {
    place_.doSthDelay({&colors, [&colors] { colors.play(outOfTheDark); }}, 0.001);
  };
  colors.play(whitening, {&colors, comeBack});
}

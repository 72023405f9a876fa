/*
 * Builds the map of a chapter from its layout and its stage rows, and sets the player's figure on
 * it. The constructor's order matters: the layout is loaded first, the stages are collected from
 * it, and marks, colours and the figure's place are then worked out from that collection. One
 * stage id, either fixed or taken from the player's progress, decides what is coloured and where
 * the figure stands. Afterwards the owner moves the figure itself, with the positions it asks for
 * here.
 */
#include "ui/dungeon/CCDupMap.h"

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "ui/common/Actor.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"

using engine::ImageView;
using engine::Widget;

namespace {

enum MonsterRank { Normal = 1, Elite = 2, Chief = 3 };

}  // namespace

// The role widget and the figure are made before anything can fail, so the getters have something
// to return even for a chapter without rows. Such a map keeps an empty stage list, and its other
// methods then find nothing to do.
CCDupMap::CCDupMap(int chapter, engine::ScrollView& view, int fixedStage)
    : fixedStage_(fixedStage),
      panRole_(std::make_shared<Widget>()),
      spine_(std::make_shared<Actor>(PlayerDB::getMoveFigureSpine(),
                                     Actor::Params{.ani = "idle", .scale = 0.65F})) {
  const auto& rows = DungeonChapMap[chapter];
  if (rows.empty()) return;
  const DungeonConfigRow& first = *rows.front();
  const std::string& name = first.map_name.empty() ? "CCDupMap6Ex" : first.map_name;
  root_ = engine::layouts().load(engine::formatText("ui/dungeon/%s.csb", name));
  addChild(root_);
  std::shared_ptr<ImageView> image;
  std::shared_ptr<Widget> holder;
  bindWidgetList(*root_, {
                             {"panMap", panMap_},
                             {"panMap/ImgMap", image},
                             {"panMap/panRole", panRole_},
                             {"panMap/panRole/panSpine", holder},
                         });
  image->loadTexture(DungeonConfig.map(first.id));
  // The width is that of the picture, which therefore has to be loaded first; the height is that
  // of the view, so that the map scrolls sideways only.
  const engine::Size size{image->getPicture().getSize().width, view.getContentHeight()};
  root_->setContentSize(size);
  root_->refreshLayout();
  view.setInnerSize(size);
  spine_->setPosition({holder->getContentWidth() / 2, 0});
  holder->addChild(spine_);

  findStages(chapter);
  showMarks();
  updateAllLine();
  placeRole();
}

void CCDupMap::findStages(int chapter) {
  const auto at = [](const char* path, std::size_t place) { return engine::formatText(path, place); };
  for (const DungeonConfigRow* row : DungeonChapMap[chapter]) {
    // The third row looks for `panRoad/panStage3` and `panRoad/ImgLine3`. A stage whose widgets
    // are missing is still added, with null pointers, so that the place in the list keeps matching
    // the place in the chapter.
    const std::size_t place = stages_.size() + 1;
    auto* node = engine::find<Widget>(*panMap_, at("panRoad/panStage%d", place));
    const auto part = [node](const char* path) {
      return node ? engine::find<ImageView>(*node, path) : nullptr;
    };
    stages_.push_back({.row = row,
                       .node = node,
                       .stone = part("ImgBot"),
                       .star = part("ImgBot/imgStar"),
                       .mark = part("ImgMark"),
                       .road = engine::find<ImageView>(*panMap_, at("panRoad/ImgLine%d", place))});
  }
}

int CCDupMap::getDupId() const {
  return fixedStage_ > 0 ? fixedStage_ : Game->dungeonCom->getDB().getSectionId();
}

const CCDupMap::Stage* CCDupMap::findStage(int place) const {
  // Place 1 is index 0. Place 0 and places beyond the last stage give null.
  const auto index = static_cast<std::size_t>(place) - 1;
  return place > 0 && index < stages_.size() ? &stages_[index] : nullptr;
}

std::optional<engine::Vec2> CCDupMap::getStagePosToRole(int place) const {
  const Stage* stage = findStage(place);
  if (!stage || !stage->node) return {};
  // Goes through world coordinates because the stage lies deeper in the layout, while the figure's
  // widget is a direct child of `panMap_`.
  return panMap_->convertToNode(stage->node->getWorldPosition());
}

void CCDupMap::showMarks() {
  const int here = getDupId();
  for (const Stage& stage : stages_) {
    const bool isSpecial = stage.row->mon_type != Normal;
    if (stage.star) stage.star->setVisible(isSpecial);
    if (!stage.mark) continue;
    // The mark is left out at the stage where the figure stands; the star stays.
    stage.mark->setVisible(isSpecial && stage.row->id != here);
    if (stage.row->mon_type == Elite) stage.mark->loadTexture("gameres/dungeon/icon_elite.png");
    if (stage.row->mon_type == Chief) stage.mark->loadTexture("gameres/dungeon/icon_boss.png");
  }
}

void CCDupMap::setVisibleMark(int place, bool visible) {
  const Stage* stage = findStage(place);
  if (stage && stage->mark && stage->row->mon_type != Normal) stage->mark->setVisible(visible);
}

void CCDupMap::updateAllLine() {
  const int here = getDupId();
  for (const Stage& stage : stages_) {
    // Relies on ids that grow along the chapter. With 12 as the current stage, stage 12 and the
    // road leaving 11 are in colour, while the road leaving 12 stays grey until 13 is reached.
    if (stage.road) stage.road->setGray(here <= stage.row->id);
    for (ImageView* image : {stage.stone, stage.star, stage.mark}) {
      if (image) image->setGray(here < stage.row->id);
    }
  }
}

/// It looks towards the next stage.
void CCDupMap::placeRole() {
  const int place = DungeonConfig.findDupIdxInChap(getDupId());
  const auto here = getStagePosToRole(place);
  if (!here) return;
  panRole_->setPosition(*here);
  const auto next = getStagePosToRole(place + 1);
  // Mirrors the figure when the next stage lies further left. After the last stage of the chapter
  // there is no next position, and it keeps its direction.
  if (next && next->x < here->x) spine_->setScale(-1, 1);
}

/*
 * Fills in cards, figures, stars and chip bars for a talisman on whatever layout it is given.
 * showTalisman looks up each child, skips those that the card lacks, and leaves the figure to
 * createTalismanSpine and the stars to updateStarPanel, which work alone too. The holders of a
 * figure remember in their tags what they show, so a repeated call with the same type and star
 * doesn't build it again.
 */
#include "ui/talisman/TalismanCard.h"

#include <algorithm>
#include <string>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "config/ItemConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/CommType.h"
#include "types/RowKey.h"
#include "types/TalismanData.h"
#include "ui/common/Actor.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ComponentRender.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/tool/ToolDB.h"

using engine::find;
using engine::ImageView;
using engine::Node;
using engine::Text;
using engine::Widget;

namespace {

constexpr int kSecondSort = 6;  // the first star of it, with which more flows around the figure
// Stars 6 to 9 are the second sort, so this is where the third begins.
constexpr int kLastSort = 10;

void writeLabel(Widget& card, const char* child, const std::string& words) {
  if (auto* label = find<Text>(card, child)) label->setString(words);
}

void showImage(Widget& card, const char* child, const std::string& picture) {
  if (auto* image = find<ImageView>(card, child)) image->loadTexture(picture);
}

void showKind(Widget& marks, int pos) {
  // The order matters: the marks are matched to the kinds by counting up from ETalismanPos::Main.
  // A pos outside these three hides them all.
  constexpr const char* kMarks[] = {"ImgMaster", "ImgNormal", "ImgAssist"};
  int kind = ETalismanPos::Main;
  for (const char* mark : kMarks) engine::get<Widget>(marks, mark).setVisible(kind++ == pos);
}

/// As large as its place, on whose lower edge it stands.
void addFigure(Widget& place, const std::string& path, const std::string& animation) {
  // Sets the scale by height alone: a place 128 high gives 0.5, one 256 high gives 1.
  constexpr float kDrawnFor = 256;
  const auto figure = std::make_shared<Actor>(
      path, Actor::Params{.ani = animation, .scale = place.getContentHeight() / kDrawnFor});
  figure->setName("spine");
  figure->setPosition({place.getContentWidth() / 2, 0});
  place.addChild(figure);
}

}  // namespace

void showTalisman(Widget& card, const TalismanData& talisman) {
  if (auto* name = find<Text>(card, "labName")) {
    name->setString(talisman.name);
    changeColor(*name, TalismanDB::getTalismanNameColor(talisman.quality));
  }
  writeLabel(card, "txtLv", stringCfgCom.contentfmt("talisman_tips_23", talisman.level));
  writeLabel(card, "txtPower", stringCfgCom.contentfmt("talisman_power", talisman.power));
  showImage(card, "imgColor", E_COLOR_ICON[talisman.color]);
  showImage(card, "imgIcon", ItemConfig.icon(BaseTalismanConfig.item_id(talisman.tid)));
  if (auto* marks = find<Widget>(card, "panType")) showKind(*marks, talisman.pos);
  if (auto* figure = find<Widget>(card, "panTalisman")) {
    createTalismanSpine(*figure, talisman.tid, talisman.star);
  }
  if (auto* stars = find<Widget>(card, "panStar")) updateStarPanel(*stars, talisman.star);
}

void showTalismanChips(Node& progress, const TalismanData& talisman) {
  const std::int64_t chips = Game->toolDB->getToolNum(talisman.chip_id);
  progress.setVisible(chips > 0);
  // The bar stops at full while the words keep the true count: 70 chips where 50 are needed fill
  // it as 50 of 50 and read 70/50.
  Game->componentRender->renderLoadingBar(
      progress, {.nCurNum = std::min(chips, talisman.need_chip_num),
                 .nMaxNum = talisman.need_chip_num,
                 .sDes = engine::formatText("%s/%s", chips, talisman.need_chip_num)});
}

void createTalismanSpine(Node& figure, int tid, int star, bool isForced) {
  auto* const place = find<Widget>(figure, "panSpine");
  auto* const front = find<Widget>(figure, "panExSpineFront");
  auto* const back = find<Widget>(figure, "panExSpineBack");
  // Type and star in one number, which becomes the holder's tag. A new star therefore rebuilds the
  // figure even if the type stays.
  const int shown = static_cast<int>(rowKey(tid, 100, star));
  const auto empty = [shown](Widget* holder) {
    // The back holder is passed in without a test, so null has to be borne here.
    if (!holder) return;
    holder->removeAllChildren();
    holder->setTag(shown);
  };
  if (place && place->getTag() != shown) {
    empty(place);
    if (tid != 0) addFigure(*place, BaseTalismanConfig.spine_ani(tid), "animation");
  }
  // The back holder follows the front one: it has no test of its own, and without a front nothing
  // is put behind either.
  if (!front || front->getTag() == shown) return;
  empty(front);
  empty(back);
  const std::string more = tid == 0 ? "" : BaseTalismanConfig.ex_spine_ani(tid);
  // Both holders are empty by now, so going from star 6 back to star 5 removes the effect.
  if (more.empty() || (star < kSecondSort && !isForced)) return;
  addFigure(*front, more, "animation");
  // Both sides come from the same file under different animation names, and the back is filled
  // only for types whose bottom is 1.
  if (back && BaseTalismanConfig.bottom(tid) == 1) addFigure(*back, more, "animation1");
}

void updateStarPanel(Node& panel, int star) {
  const std::string picture = TalismanCom::getStarTexturePath(star);
  if (auto* image = find<ImageView>(panel, "imgStar")) {
    image->loadTexture(picture);
    engine::get<Text>(panel, "txtStar").setString(std::to_string(star));
    return;
  }
  // Counts within the sort: star 4 gives 4, star 6 gives 6 - 6 + 1 = 1, star 9 gives 4, and star
  // 10 gives 10 - 10 + 1 = 1.
  const int count = star < kSecondSort ? star : star - (star < kLastSort ? kSecondSort : kLastSort) + 1;
  int number = 0;
  for (ImageView* image : engine::family<ImageView>(panel, "imgStar")) {
    image->loadTexture(picture);
    changeVisible(*image, number++ < count);
  }
}

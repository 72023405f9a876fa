/*
 * Fills any cell layout with the picture, name, count and tap of a Triple. Children are looked up
 * by a few fixed names, and those that the layout lacks are skipped, so one function serves many
 * layouts. addToolAttr leads: it gets the AttrData once, writes the plain children, and then lets
 * the helpers add overlays and the glow. Cells may be filled again with another thing, so the
 * helpers also hide or clear what the last one left.
 */
#include "ui/common/ItemCell.h"

#include <array>
#include <map>

#include "GameClass.h"
#include "config/EquipmentConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/Actor.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Clicks.h"
#include "ui/common/Rewards.h"
#include "ui/common/WidgetEffects.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Numbers.h"

using engine::find;
using engine::get;
using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

// The order counts: the first label found is the one that gets the name's colour.
constexpr std::array kNames{"txtName", "labName", "txt"};
constexpr std::array kCounts{"txtNum", "labNum"};
constexpr std::array kIcons{"imgIcon", "img"};
// The first one found gives the overlays their size and place, and its presence hides a count of
// 1.
constexpr std::array kFrames{"imgBoard", "imgColor", "imgQuality"};

/// Those of the children that the cell has.
template <class T, std::size_t N>
std::vector<T*> childrenOf(Widget& cell, const std::array<const char*, N>& names) {
  std::vector<T*> children;
  for (const char* name : names) {
    if (T* child = find<T>(cell, name)) children.push_back(child);
  }
  return children;
}

// A way to gain the thing goes before its description; a kind with a describe function of its own
// uses that, and the others share the tool window.
void openThing(const Triple& thing, ItemTap tap) {
  if (tap == ItemTap::nothing) return;
  const TripleKind& kind = tripleKind(thing.type);
  if (tap == ItemTap::getWay) {
    Game->toolCom->openGainWayUI(thing);
  } else if (kind.describe) {
    kind.describe(thing);
  } else {
    Game->toolCom->openToolDescUI(thing);
  }
}

// The thing is copied into the callback, since the caller's Triple may be gone by the time of the
// tap.
void bindTap(Widget& icon, const Triple& thing, ItemTap tap) {
  bindClickFunc(icon, {&icon, [thing, tap] { openThing(thing, tap); }});
}

// --- how many ---

/// The amount of a piece of furniture is the piece itself.
std::string countOf(const Triple& thing, const AttrData& data) {
  // Of the FISH type only furniture has a count; the others give an empty text, which clears the
  // label.
  if (thing.type != E_ROLE_ATTR_TYPE::FISH) return common_util::unitConvert(data.num);
  return thing.id == E_FISH_ATTR::FURNITURE ? "1" : "";
}

/// What is too little is red; else it looks like the amount beside it. Long ones get smaller, to stay inside.
void showHeldOfNeeded(engine::Node& row, const Triple& thing) {
  // Both texts are set before the row is aligned and fitted, since their length decides how much
  // it must shrink.
  constexpr float kMargin = 12;
  auto& held = get<Text>(row, "txt1");
  auto& needed = get<Text>(row, "txt2");
  const bool isEnough = Game->checkEnough(thing);
  held.setString(common_util::unitConvert(Game->getNum(thing.type, thing.id)));
  needed.setString(engine::formatText("/%s", common_util::unitConvert(thing.amount)));
  setTextColor(held, isEnough ? needed.getLabel().getTextColor() : colorOfEnough(false));
  AlignDecorator::decorate(row);
  // A row anchored at its left edge has the space from there to the parent's right edge, less the
  // margin: at x 80 in a parent 200 wide that is 200 - 80 - 12 = 108. Otherwise it has the full
  // 200.
  const bool isBesideIcon = row.getAnchorPoint().x == 0;
  const float room = row.getParent()->getContentWidth();
  fitLabelSize(row, isBesideIcon ? room - row.getPositionX() - kMargin : room);
}

// --- over the icon ---

/// What lies over the cell's frame for some kinds of things, made for the first of them; null for others.
Widget* showOverlay(Widget& cell, const char* name, const char* layout, bool isNeeded, const Widget* frame) {
  // Has to be called for things of other kinds too, as that is what hides an overlay left from
  // before. An existing one is shown again and reused; the frame's size, scale, anchor and
  // position are copied only when it is made.
  auto* const old = find<Widget>(cell, name);
  if (old) old->setVisible(isNeeded);
  if (old || !isNeeded) return isNeeded ? old : nullptr;
  const auto overlay = engine::layouts().load(layout);
  overlay->setName(name);
  cell.addChild(overlay);
  if (frame) {
    overlay->setContentSize(frame->getContentSize());
    overlay->setScale(frame->getScaleX(), frame->getScaleY());
    overlay->setAnchorPoint(frame->getAnchorPoint());
    overlay->setPosition(frame->getPosition());
    overlay->refreshLayout();
  }
  return overlay.get();
}

// Level 0 hides the label, so "+0" doesn't show.
void showLevel(Widget& overlay, int level) {
  auto& label = get<Text>(overlay, "txtLv");
  label.setString(engine::formatText("+%d", level));
  label.setVisible(level > 0);
}

void showEquipment(Widget& cell, const Triple& thing, const Widget* frame) {
  const bool isEquipment = thing.type == E_ROLE_ATTR_TYPE::EQUIP;
  Widget* overlay = showOverlay(cell, "equipExPnl", "ui/common/EquipIconEx.csb", isEquipment, frame);
  if (!overlay) return;
  showLevel(*overlay, thing.level);
  get<Text>(*overlay, "txtGrade")
      .setString(stringCfgCom.contentfmt("equip_step", EquipmentConfig.step(thing.id)));
  // The colour's number is the index into the list of backgrounds, so the two must keep the same
  // order.
  get<ImageView>(*overlay, "imgLv")
      .loadTexture(EquipStepBGLst[static_cast<int>(EquipmentConfig.color(thing.id))]);
}

void showTalisman(Widget& cell, const Triple& thing, const Widget* frame) {
  const bool isTalisman = thing.type == E_ROLE_ATTR_TYPE::TALISMAN;
  Widget* overlay = showOverlay(cell, "talismanExPnl", "ui/common/TalismanIconEx.csb", isTalisman, frame);
  if (!overlay) return;
  // For a talisman the amount holds its stars, not how many there are.
  const auto stars = engine::Value(thing.amount).toInt<int>();
  showLevel(*overlay, thing.level);
  get<Text>(*overlay, "txtStar").setString(std::to_string(stars));
  get<ImageView>(*overlay, "imgStar").loadTexture(TalismanCom::getStarTexturePath(stars));
}

// --- the glow ---

/// By how many degrees some effects of the tables turn the glow's colour.
const std::map<int, float> kHueTurns{{2, 72}, {3, 180}, {4, -100}};

// Scales by width: a place 144 wide gives 144 / 96 = 1.5. Effects without an entry in kHueTurns
// keep the skeleton's colours. The place is made visible here even if showGlow hid it because the
// thing isn't precious.
void addGlow(Widget& place, int effect) {
  constexpr float kDrawnFor = 96;
  const auto glow = Actor::create("firstRcgView", {.ani = effect == 6 ? "animation1" : "animation"});
  glow->setPosition({place.getContentWidth() / 2, place.getContentHeight() / 2});
  glow->setScale(place.getContentWidth() / kDrawnFor);
  if (const auto turn = kHueTurns.find(effect); turn != kHueTurns.end()) {
    glow->look().changeSpineColor(turn->second);
  }
  place.addChild(glow);
  place.setVisible(true);
}

void showGlow(Widget& place, const AttrData& data) {
  constexpr double kDelay = 0.01;
  // Running actions and old children go first; otherwise a cell filled twice would pile one glow
  // on another.
  place.stopAllActions();
  place.removeAllChildren();
  place.setVisible(data.precious);
  // Without an effect the place stays empty, and shows or hides by whether the thing is precious.
  if (data.effect_ani <= 0) return;
  place.doSthDelay({&place, [&place, effect = data.effect_ani] { addGlow(place, effect); }}, kDelay);
}

}  // namespace

// Returns the same cell, for chaining. Without glows, "__itemEffect" is left as it is, not
// cleared.
Widget& addToolAttr(Widget& cell, const Triple& thing, ItemTap tap, bool glows) {
  const AttrData data = Game->attrCom->getAttrData(thing);
  const auto frames = childrenOf<ImageView>(cell, kFrames);
  const Widget* frame = frames.empty() ? nullptr : frames.front();

  const auto names = childrenOf<Text>(cell, kNames);
  for (Text* label : names) label->setString(data.name);
  if (!names.empty()) changeColor(*names.front(), data.name_color);
  // A single thing in its frame needs no number.
  const std::string count = countOf(thing, data);
  // A count of "1" becomes empty in a cell with a frame and stays in one without; "24" shows in
  // both.
  for (Text* label : childrenOf<Text>(cell, kCounts)) label->setString(frame && count == "1" ? "" : count);
  // Here the thing's amount is what is needed, and what the player holds is looked up.
  if (engine::Node* row = engine::findNode(cell, "panNum")) showHeldOfNeeded(*row, thing);

  for (ImageView* icon : childrenOf<ImageView>(cell, kIcons)) {
    icon->loadTexture(data.icon);
    bindTap(*icon, thing, tap);
  }
  // Gets the picture but no tap, unlike the icons above.
  if (auto* icon = find<ImageView>(cell, "imgTool")) icon->loadTexture(data.icon);
  for (ImageView* board : frames) board->loadTexture(data.quality_icon);

  showEquipment(cell, thing, frame);
  showTalisman(cell, thing, frame);
  auto* glow = find<Widget>(cell, "__itemEffect");
  if (glow && glows) showGlow(*glow, data);
  return cell;
}

// A tiny icon is a bare name, so "coin" becomes "gameres/hud/coin.png"; the ordinary icon used in
// its absence is passed on unchanged.
void initTinyIconAndTips(ImageView& image, const Triple& thing, ItemTap tap) {
  const AttrData data = Game->attrCom->getAttrData(thing);
  image.loadTexture(data.tiny_icon.empty() ? data.icon : "gameres/hud/" + data.tiny_icon + ".png");
  bindTap(image, thing, tap);
}

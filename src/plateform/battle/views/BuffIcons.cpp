/*
 * Keeps one icon per buff in a map and lays them out in rows in the side's buff list. Icons that
 * leave are counted while they blink: a new icon that comes meanwhile causes no sorting, and the
 * callback at the end of a blink sorts all that are left in the map.
 */
#include "plateform/battle/views/BuffIcons.h"

#include "GameClass.h"
#include "config/BuffConfig.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleView.h"
#include "ui/common/Clicks.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

void BuffIcons::show(int buff, int rounds) {
  // A buff that isn't in the map yet gets an empty entry here, which tells a first show from a
  // mere change of rounds.
  std::shared_ptr<Widget>& icon = icons_[buff];
  if (!icon) {
    icon = add(buff);
    if (leaving_ == 0) sortBuffList();
  }
  get<engine::Text>(*icon, "num").setString(std::to_string(rounds));
}

std::shared_ptr<Widget> BuffIcons::add(int buff) {
  constexpr double kFlash = 0.2;
  auto icon = engine::copyOf(get<Widget>(side_.view.getRoot(), "Panel_forclip/templates/temp_buff"));
  get<engine::ImageView>(*icon, "img").loadTexture(BuffConfig.icon(buff));
  bindClickFunc(
      *icon, {this, [this, buff] { Game->battleCom->openDescUI(BattleDescType::BUFF, buff, side_.side); }});
  side_.buffList.addChild(icon);
  get<Widget>(*icon, "img_hightlight").runSeq({action::fadeIn(kFlash), action::fadeOut(kFlash)});
  return icon;
}

void BuffIcons::remove(int buff) {
  const auto found = icons_.find(buff);
  if (found == icons_.end()) return;
  const std::shared_ptr<Widget> icon = found->second;
  // Out of the map before the blink ends, so sorting skips it and a show() of the same buff
  // meanwhile builds a new icon. The local pointer keeps the widget for the actions below.
  icons_.erase(found);
  ++leaving_;
  icon->runSeq({action::fadeOut(0.02), action::fadeIn(0.01), action::fadeOut(0.02), action::fadeIn(0.01),
                action::fadeOut(0.1),
                action::call({this,
                              [this] {
                                --leaving_;
                                sortBuffList();
                              }}),
                action::removeSelf()});
}

/// From the right edge to the left, five to a row, and away from the panel of the side.
void BuffIcons::sortBuffList() {
  constexpr int kPerRow = 5;
  constexpr float kGap = 5;
  int index = 0;
  // Icons stand in the order of their buff ids, not of their arrival. The seventh has index 6,
  // hence column 1 and row 1: second from the right in the second row.
  for (const auto& [buff, icon] : icons_) {
    const auto column = static_cast<float>(index % kPerRow);
    const auto row = static_cast<float>(index / kPerRow);
    const float width = icon->getContentWidth();
    const float height = icon->getContentHeight();
    icon->setPosition({side_.buffList.getContentWidth() - width - column * (width + kGap),
                       side_.isMe() ? row * height : side_.buffList.getContentHeight() - (row + 1) * height});
    ++index;
  }
}

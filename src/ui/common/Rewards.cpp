/*
 * Shows rewards in a list, either at once or popping in one after another. The plain way reuses
 * the items that the list has. The other appends rows of up to four invisible cells, and a delay
 * on each cell later brings its reward in, so the rows are in place before anything appears. Two
 * small helpers tell the game of rank experience among rewards and choose the colour for enough or
 * too little.
 */
#include "ui/common/Rewards.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/LayoutBinding.h"
#include "framework/ListFilling.h"
#include "types/AttrType.h"
#include "ui/common/Spine.h"

namespace action = engine::action;
using engine::get;
using engine::ListView;
using engine::Widget;

// Items are matched by index: missing ones are cloned and surplus ones removed, so the same list
// can be filled again with more or fewer rewards.
void showRewards(ListView& list, const Widget& model, const std::vector<Triple>& rewards, ItemTap tap) {
  list.setSwallowTouches(false);
  for (std::size_t i = 0; i < rewards.size(); ++i) {
    if (!list.getItem(i)) list.pushBackCustomItem(cloneAndBind(model));
    addToolAttr(*list.getItem(i), rewards[i], tap);
  }
  while (list.getItems().size() > rewards.size()) list.removeItem(rewards.size());
  handleResize(list);
}

// --- popping in ---

namespace {

constexpr std::size_t kPerRow = 4;

/// A row with so many cells, still empty.
std::shared_ptr<Widget> makeRow(const Widget& model, std::size_t count) {
  auto row = cloneAndBind(model);
  const Widget& first = get<Widget>(*row, "cell");
  // The model brings the first cell itself, so the clones begin at 1, each one width further to
  // the right.
  for (std::size_t i = 1; i < count; ++i) {
    const auto cell = cloneAndBind(first);
    cell->setPositionX(first.getContentWidth() * static_cast<float>(i));
    row->addChild(cell);
  }
  // popInRewards takes the children of the row by index as its cells, so the model must hold
  // nothing before "cell". popIn makes them opaque again.
  for (const auto& cell : row->getChildren()) cell->setOpacity(0);
  return row;
}

void popIn(engine::Node& cell, const Triple& reward) {
  constexpr float kRise = 12;
  constexpr float kLarge = 1.8F;
  constexpr double kDelay = 0.2;
  constexpr double kLanding = 0.1;
  cell.setOpacity(255);
  // Without the effect the reward still comes in.
  if (const auto effect = Spine::create("huodejiangli_2")) {
    effect->setPosition({cell.getContentWidth() / 2, cell.getContentHeight() / 2 + kRise});
    get<engine::Node>(cell, "ani").addChild(effect);
    effect->playAnimationOnce("animation", true);
  }
  Widget& item = addToolAttr(get<Widget>(cell, "panel"), reward);
  // The item has to land at the scale that it came with, so this is read before it is enlarged.
  const float scale = item.getScaleX();
  item.setScale(kLarge);
  item.setOpacity(0);
  item.runSeq({action::delay(kDelay),
               action::together({action::fadeIn(kLanding), action::scaleTo(kLanding, scale)})});
}

}  // namespace

// Rows are added to whatever the list holds already; nothing is removed here.
void popInRewards(ListView& list, const Widget& row, const std::vector<Triple>& rewards) {
  constexpr double kFirst = 0.3;
  constexpr double kStep = 0.15;
  const float room = ListFilling::of(list).getMaxSize().height;
  list.setVisible(!rewards.empty());
  list.setSwallowTouches(false);
  // Rewards come in larger than their place, so nothing is cut off until a row has no room.
  list.setClipping(false);
  for (std::size_t start = 0; start < rewards.size(); start += kPerRow) {
    const std::size_t count = std::min(kPerRow, rewards.size() - start);
    const auto line = makeRow(row, count);
    // A single row stands in the middle.
    if (rewards.size() <= kPerRow)
      line->setContentWidth(get<Widget>(*line, "cell").getContentWidth() * static_cast<float>(count));
    appendItemAndResize(list, line);
    // Measured once the row is in, as its height has to count.
    const bool isBeyond = list.getInnerSize().height > room;
    for (std::size_t i = 0; i < count; ++i) {
      engine::Node& cell = *line->getChildren()[i];
      const auto show = [&list, &cell, isBeyond, reward = rewards[start + i]] {
        if (isBeyond) list.setClipping(true);
        popIn(cell, reward);
      };
      // The count runs on across rows: the sixth reward, with start 4 and i 1, comes after 0.3 + 5
      // * 0.15 = 1.05 seconds.
      cell.doSthDelay({&cell, show}, kFirst + kStep * static_cast<double>(start + i));
    }
  }
}

// The game is told once, however many of the rewards match.
void tellRankExp(const std::vector<Triple>& rewards) {
  const bool hasAny = std::any_of(rewards.begin(), rewards.end(), [](const Triple& reward) {
    return reward.type == E_ROLE_ATTR_TYPE::PLAYER && reward.id == E_BASE_ATTR::DH_EXP;
  });
  if (hasAny) Game->notify("get_dh_exp_award");
}

engine::Color colorOfEnough(bool isEnough) {
  constexpr engine::Color kReached{0x2F, 0x6A, 0x4C};
  constexpr engine::Color kShort{0xB5, 0x40, 0x2C};
  return isEnough ? kReached : kShort;
}

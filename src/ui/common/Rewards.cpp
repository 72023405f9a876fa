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

void showRewards(ListView& list, const Widget& model, const std::vector<Triple>& rewards, ItemTap tap) {
  for (std::size_t i = 0; i < rewards.size(); ++i) {
    if (!list.getItem(i)) list.pushBackCustomItem(cloneAndBind(model));
    addToolAttr(*list.getItem(i), rewards[i], tap).setVisible(true);
  }
  while (list.getItems().size() > rewards.size()) list.removeItem(rewards.size());
  handleResize(list);
}

// --- popping in ---

namespace {

constexpr int kPerRow = 4;

void popIn(Widget& cell, const Triple& reward) {
  constexpr float kRise = 12;
  constexpr float kLarge = 1.8F;
  constexpr double kDelay = 0.2;
  constexpr double kLanding = 0.1;
  cell.setOpacity(255);
  if (const auto effect = Spine::create("huodejiangli_2", {.ani = ""})) {
    effect->setPosition({cell.getContentWidth() / 2, cell.getContentHeight() / 2 + kRise});
    get<engine::Node>(cell, "ani").addChild(effect);
    effect->playAnimationOnce("animation", true);
  }
  Widget& item = addToolAttr(get<Widget>(cell, "panel"), reward);
  const float scale = item.getScaleX();
  item.setScale(kLarge);
  item.setOpacity(0);
  item.runSeq({action::delay(kDelay),
               action::together({action::fadeIn(kLanding), action::scaleTo(kLanding, scale)})});
}

}  // namespace

int countRewardRows(const std::vector<Triple>& rewards) {
  return (static_cast<int>(rewards.size()) + kPerRow - 1) / kPerRow;
}

void popInRewards(ListView& list, const Widget& row, const std::vector<Triple>& rewards) {
  constexpr double kFirst = 0.3;
  constexpr double kStep = 0.15;
  const float room = ListFilling::of(list).getMaxSize().height;
  // Rewards are larger than their place as they come in, so nothing is cut off until a row has no room.
  list.setClipping(false);
  std::shared_ptr<Widget> line;
  for (std::size_t i = 0; i < rewards.size(); ++i) {
    const std::size_t column = i % kPerRow;
    if (column == 0) line = cloneAndBind(row);
    Widget* cell = &get<Widget>(*line, "cell");
    const float step = cell->getContentWidth();
    if (column > 0) {
      const auto next = cloneAndBind(*cell);
      next->setPositionX(cell->getPositionX() + step * static_cast<float>(column));
      line->addChild(next);
      cell = next.get();
    }
    cell->setOpacity(0);
    if (column == 0) {
      // A single row stands in the middle.
      if (rewards.size() <= kPerRow) line->setContentWidth(step * static_cast<float>(rewards.size()));
      line->setVisible(true);
      appendItemAndResize(list, line);
    }
    const bool isBeyond = line->getContentHeight() * static_cast<float>(i / kPerRow + 1) > room;
    const auto show = [&list, cell, reward = rewards[i], isBeyond] {
      if (isBeyond) list.setClipping(true);
      popIn(*cell, reward);
    };
    cell->doSthDelay({cell, show}, kFirst + kStep * static_cast<double>(i));
  }
}

void tellRankExp(const std::vector<Triple>& rewards) {
  const bool hasAny = std::any_of(rewards.begin(), rewards.end(), [](const Triple& reward) {
    return reward.type == E_ROLE_ATTR_TYPE::PLAYER && reward.id == E_BASE_ATTR::DH_EXP;
  });
  if (hasAny) Game->notify("get_dh_exp_award");
}

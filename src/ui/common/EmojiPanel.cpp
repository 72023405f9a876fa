/*
 * Lays twenty animated emojis out in a grid in the middle of a panel and reports the code of the
 * one tapped. The width decides the number of columns, at least one, and the rows move closer
 * together when the height is short.
 */
#include "ui/common/EmojiPanel.h"

#include <algorithm>
#include <memory>

#include "engine/core/Format.h"
#include "engine/widgets/Panel.h"
#include "types/ContentType.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"

void fillEmojis(engine::Widget& panel, const engine::Handler<void(const std::string& code)>& choose) {
  constexpr int kEmojis = 20;
  constexpr float kCell = G_EMOJI_WIDTH + 20;
  constexpr float kMargin = 12;
  const engine::Size size = panel.getContentSize();
  const int columns = std::max(1, static_cast<int>(size.width / kCell));
  // Rounded up, so that a part row counts: 6 columns give 25 / 6 = 4 rows, the last with 2 emojis.
  const int rows = (kEmojis + columns - 1) / columns;
  const float row = std::min((size.height - 2 * kMargin) / static_cast<float>(rows), kCell);
  const float left = (size.width - static_cast<float>(columns) * kCell) / 2 + (kCell - G_EMOJI_WIDTH) / 2;
  const float top = (size.height + static_cast<float>(rows) * row) / 2 - (row - G_EMOJI_WIDTH) / 2;
  for (int i = 0; i < kEmojis; ++i) {
    const std::string number = engine::formatText("%03d", i + 1);
    const auto emoji =
        std::make_shared<Actor>("uieffect/emoji/" + number + "/skeleton", Actor::Params{.ani = "animation"});
    const auto cell = std::make_shared<engine::Panel>();
    cell->setContentSize({G_EMOJI_WIDTH, G_EMOJI_WIDTH});
    // The rows fill from the top: with 6 columns, i = 7 stands second in the second row.
    cell->setPosition({left + static_cast<float>(i % columns) * kCell,
                       top - row * static_cast<float>(i / columns) - G_EMOJI_WIDTH});
    emoji->setPosition({G_EMOJI_WIDTH / 2, G_EMOJI_WIDTH / 2});
    cell->addChild(emoji);
    panel.addChild(cell, 999);
    bindClickFunc(*cell, {&panel, [choose, code = "[" + number + "]"] { choose(code); }});
  }
}

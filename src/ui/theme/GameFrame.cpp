/*
 * Gives the theme games their common parts: a frame with time, purse and the ways to rules, shop,
 * ranking and preview, a list of news, and a widget that flies up and fades. `bindGameFrame` sets
 * up a screen whose widgets are already loaded, while the other two are called whenever there is
 * something to show.
 */
#include "ui/theme/GameFrame.h"

#include "GameClass.h"
#include "config/ActivityLogConfig.h"
#include "data/StringCfgCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Texts.h"
#include "types/ThemeType.h"
#include "ui/common/Clicks.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopPurse.h"
#include "ui/theme/ThemeCom.h"
#include "util/RichTextUtil.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

void bindGameFrame(Widget& root, const GameFrame& frame) {
  write(root, {{"panTime/txt", ThemeCom::getShowTime(frame.activity)}});
  bindShopPurse(get<Widget>(root, "panPoints"), frame.shop);
  // The click functions copy what they need from `frame`, because clicks come long after this call
  // and the frame may be a temporary.
  const auto tellRules = [rules = frame.rules] {
    common_util::openComContentUI(stringCfgCom.content(rules));
  };
  const auto openRanking = [ranking = frame.ranking] {
    Game->themeCom->openCmRanking(ranking, E_THEME_RANKING::PERSONAL);
  };
  const auto openShop = [] { Game->shopCom->openComShopUI(E_SHOP_TYPE::BALLON); };
  bindClickFunc(get<Widget>(root, "btnRule"), {&root, tellRules});
  bindClickFunc(get<Widget>(root, "panWays/btnStore"), {&root, openShop});
  bindClickFunc(get<Widget>(root, "panWays/btnRank"), {&root, openRanking});
  bindClickFunc(get<Widget>(root, "panWays/btnAward"), frame.preview);
}

void showGameNews(Widget& root, const std::vector<ThemeNews>& news) {
  const auto fill = [](Widget& cell, const ThemeNews& line) {
    // The configured text for the line's id gives the wording, and `param` goes with it to fill it
    // in.
    Game->richTextUtil->createByParams(get<Widget>(cell, "txt"),
                                       {.content = ActivityLogConfig.log(line.id),
                                        .richtext_type = E_CONTENT_TYPE::MARQUEE,
                                        .param = line.param,
                                        .content_seq = {E_CONTENT_TYPE::MARQUEE}},
                                       {.is_one_line = true});
  };
  showList<ThemeNews>(get<engine::ScrollView>(root, "panBottom/lv"), get<Widget>(root, "item"), news,
                      {&root, fill}, {.hint = &get<Widget>(root, "panBottom/txtEmpty")});
}

Widget& flyUp(const Widget& model) {
  using namespace engine::action;
  constexpr double kFlight = 1.7;
  constexpr float kRise = 80;
  // A copy flies, so the model stays in place for the next time and several can be in the air at
  // once.
  const auto copy = engine::copyOf(model);
  copy->setVisible(true);
  copy->runAction(
      sequence({together({moveBy(kFlight, {0, kRise}), fadeOut(kFlight)}), engine::action::removeSelf()}));
  model.getParent()->addChild(copy);
  // The parent keeps the copy alive after this function ends. The reference holds only until the
  // flight of 1.7 seconds is over and the copy removes itself, so callers should write their texts
  // at once and not keep it.
  return *copy;
}

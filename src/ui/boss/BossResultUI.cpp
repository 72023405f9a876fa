/*
 * Shows the outcome of a boss fight from the result that the server has sent. Everything is read
 * and written in the constructor, so the screen keeps no copy of the result and doesn't change
 * afterwards. Whether the boss was beaten isn't a field of its own: it follows from whether
 * somebody has killed him.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/Triple.h"
#include "ui/boss/BossCom.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/rank/RankDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/theme/ThemeCom.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// How the fight against the world boss has ended, and what it has brought.
class BossResultUI : public UIer {
 public:
  explicit BossResultUI(const Value& result) : UIer("BossResultUI", Game->bossCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/boss/bossResultUI.csb");
    // Needed only until showRewards() below has filled the list, so they are locals and not
    // fields.
    std::shared_ptr<engine::ListView> lv;
    std::shared_ptr<Widget> item;
    bindWidgetList(
        *root_,
        {
            {"panMain/lv", lv},
            {"panMain/item", item},
            {"panMain/btnRank",
             {this, [] { Game->themeCom->openCmRanking(E_THEME_RANKING::BOSS, E_THEME_RANKING::PERSONAL); }}},
        });
    const Value& killer = result["kill"][0];
    // A killer without a name means that the boss has survived. One of the two texts is shown,
    // never both.
    const bool isBeaten = !killer["nick"].toText().empty();
    get<Widget>(*root_, "panMain/txtSuccess").setVisible(isBeaten);
    get<Widget>(*root_, "panMain/txtFailure").setVisible(!isBeaten);
    showName("panMain/txtMvp", result["mvp"]);
    showName("panMain/txtKiller", killer);
    // The share arrives in ten-thousandths of a percent: 123456 / 10000 = 12.3456, which is
    // printed as 12.35%.
    constexpr double kWhole = 10000;
    write(*root_, {{"panMain/txtMost", engine::formatText("%0.2f%%", result["max_hurt"].toReal() / kWhole)},
                   {"panMain/txtRank", RankDB::getRankName(result["rank"].toInt())},
                   {"panMain/txtHurt", common_util::unitConvert(result["total_hurt"])}});
    showRewards(*lv, *item, gainsOf(result["award"]));
  }

 private:
  // Used for the best fighter and the killer alike. Without a name it writes the word for none and
  // leaves the colour of the layout, since there is no dh to take one from.
  void showName(const char* path, const Value& player) {
    auto& text = get<engine::Text>(*root_, path);
    const std::string& name = player["nick"].toText();
    text.setString(name.empty() ? stringCfgCom.content("common_none") : name);
    if (!name.empty()) changeColor(text, PlayerDB::getDHNameColor(player["dh"].toInt<int>()), ColorMode::C2);
  }
};

}  // namespace

static const ScreenEntry bossResultUIEntry("ui.boss.BossResultUI", "BossResultUI", [] {
  // Sample data to open the screen by itself. The killer has a name, so it shows the success text.
  const Value hero = Value::record({{"nick", "一剑霜寒"}, {"dh", 7200}});
  Game->bossCom->openBossResultUI(
      Value::record({{"kill", Value::list({hero})},
                     {"mvp", hero},
                     {"max_hurt", 123456},
                     {"rank", 7},
                     {"total_hurt", 3482600},
                     {"award", Value::list({Value::record({{"type", 1}, {"tid", 1}, {"num", 50000}})})}}));
});

void BossCom::openBossResultUI(const Value& result) { std::make_shared<BossResultUI>(result)->addToScene(); }

/*
 * Lists the totals that the player's current rank has brought: percentages in one group of texts,
 * attributes in another. Everything is written once in the constructor from the rank's config row,
 * so an open screen does not follow a later change of rank.
 */
#include <algorithm>
#include <array>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

namespace {

/// What the player's rank has brought him so far.
class DhAttrTipsUI : public UIer {
 public:
  DhAttrTipsUI() : UIer("dhAttrTipsUI", Game->playerCom) {
    loadCsb("ui/role/dhAttrTipsUI.csb");
    setViewType(ViewType::partScr);
    const auto* rank = DhConfig.find(Game->playerDB->getCurDHId());
    // Without a row the screen still opens, with its texts as the layout has them.
    if (!rank) return;
    constexpr std::array kRaces{"dh_tips3", "dh_tips4", "dh_tips5", "dh_tips6"};
    const auto races = engine::family<engine::Text>(*root_, "panMain/txtXunxingTips");
    // Ends with the shortest of the three lists, so none is read past its end.
    for (std::size_t i = 0; i < std::min({races.size(), kRaces.size(), rank->xunxing_accu.size()}); ++i) {
      // A stored 250 becomes 2.5 percent.
      const double bonus = static_cast<double>(rank->xunxing_accu[i].second) / 100;
      changeString(*races[i], stringCfgCom.contentfmt(kRaces[i], engine::formatText("%s%%", bonus)));
    }
    const auto values = engine::family<engine::Text>(*root_, "panMain/txtAttrValue");
    // Runs over the texts, not the attributes, to empty the spare ones: with 6 texts and 4
    // attributes the last 2 are cleared.
    for (std::size_t i = 0; i < values.size(); ++i) {
      const bool has = i < rank->attr_accu.size();
      changeString(*values[i],
                   has ? stringCfgCom.contentfmt("dh_tips7", Game->attrCom->getName(rank->attr_accu[i]),
                                                 static_cast<std::int64_t>(rank->attr_accu[i].amount))
                       : "");
    }
  }
};

}  // namespace

static const ScreenEntry dhAttrTipsUIEntry("ui.role.dhAttrTipsUI", "dhAttrTipsUI",
                                           [] { Game->playerCom->openDHAttrTipsUI(); });

void PlayerCom::openDHAttrTipsUI() { std::make_shared<DhAttrTipsUI>()->addToScene(); }

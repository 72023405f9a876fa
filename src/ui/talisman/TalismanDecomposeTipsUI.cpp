#include <algorithm>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "config/TalismanStrengthenConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "types/AttrType.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"

namespace {

/// What each is worth with its stars, and at last the dust that went into the levels of all.
std::vector<Triple> returnsOf(const std::vector<TalismanData>& talismans) {
  std::vector<Triple> returns;
  Triple dust{E_ROLE_ATTR_TYPE::TOOL, BaseTalismanConfig.LevelUpItemId, 0};
  for (const TalismanData& talisman : talismans) {
    const auto& kind = BaseTalismanConfig.decom_type(talisman.tid);
    const auto& amounts = BaseTalismanConfig.decom_value(talisman.tid);
    const auto star = static_cast<std::size_t>(talisman.star) - 1;
    if (kind.size() == 2 && star < amounts.size()) {
      addTriples(returns, {{static_cast<int>(kind[0]), static_cast<int>(kind[1]),
                            static_cast<double>(amounts[star])}});
    }
    dust.amount += static_cast<double>(
        TalismanStrengthenConfig.streng_cost(talisman.quality, talisman.is_master, talisman.level - 1));
  }
  if (dust.amount > 0) returns.push_back(dust);
  return returns;
}

/// Asks whether talismans are to be taken apart, and shows what that brings.
class TalismanDecomposeTipsUI : public UIer {
 public:
  explicit TalismanDecomposeTipsUI(const std::vector<TalismanData>& talismans);

 private:
  void decompose(const std::vector<TalismanData>& talismans);
};

TalismanDecomposeTipsUI::TalismanDecomposeTipsUI(const std::vector<TalismanData>& talismans)
    : UIer("TalismanDecomposeTipsUI", Game->talismanCom) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/talisman/TalismanDecomposeTipsUI.csb");
  std::shared_ptr<engine::ListView> lv;
  std::shared_ptr<engine::Widget> item;
  bindWidgetList(*_root,
                 {
                     {"panMain/board/lv", lv},
                     {"panMain/item", item},
                     {"panMain/panFoot/btnKeep", {this, [this] { destroy(); }}},
                     {"panMain/panFoot/btnDescompose", {this, [this, talismans] { decompose(talismans); }}},
                 });
  showRewards(*lv, *item, returnsOf(talismans));
}

void TalismanDecomposeTipsUI::decompose(const std::vector<TalismanData>& talismans) {
  TalismanCom::Ids ids;
  for (const TalismanData& talisman : talismans) ids.push_back(talisman.id);
  TalismanCom* const com = Game->talismanCom;
  const engine::Callback send(com, [com, ids] { com->reqTalismanDecompose(ids); });
  if (std::ranges::any_of(talismans, &TalismanData::isPrecious)) {
    Game->tinyCom->showModalDialog(
        {.content = stringCfgCom.content("talisman_tips_27"), .callback1 = {com, [] {}}, .callback2 = send});
  } else {
    send();
  }
  destroy();
}

}  // namespace

static const ScreenEntry screenEntry("ui.talisman.TalismanDecomposeTipsUI", "TalismanDecomposeTipsUI", [] {
  TalismanCom::Ids ids;
  for (const TalismanData& talisman : Game->talismanDB->getTailsmanList()) ids.push_back(talisman.id);
  Game->talismanCom->openTalismanDecomposeTipsUI(ids);
});

void TalismanCom::openTalismanDecomposeTipsUI(const Ids& ids) {
  std::vector<TalismanData> talismans;
  for (const std::int64_t id : ids) {
    if (const TalismanData* talisman = Game->talismanDB->getTailsmanDataById(id))
      talismans.push_back(*talisman);
  }
  std::make_shared<TalismanDecomposeTipsUI>(talismans)->addToScene();
}

/*
 * Resolves talisman ids to copies of their records, opens a modal window that lists what taking
 * them apart brings, and sends the ids once the player agrees. The rewards shown and the ids sent
 * come from the same copies, made when the window opens. If one of them is precious, a second
 * question stands between the button and the request.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "rules/Remains.h"
#include "types/AttrType.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"

namespace {

/// The dust that went into their levels comes last.
std::vector<Triple> returnsOf(const std::vector<TalismanData>& talismans) {
  std::vector<Triple> returns;
  for (const TalismanData& each : talismans) {
    addTriples(returns, remainsOfTalisman(each.tid, each.star, each.level));
  }
  // Entries with the dust's id move to the back, and the rest keep the order in which they were
  // added, which a plain partition would not promise.
  std::ranges::stable_partition(
      returns, [](const Triple& each) { return each.id != BaseTalismanConfigTable::LevelUpItemId; });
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
  // The decompose button captures the list by value, because the constructor's parameter is a
  // reference that need not outlive the constructor.
  bindWidgetList(*root_,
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
  // The callback belongs to com and captures just com and the ids. The window is destroyed below
  // while the question may still be open, so capturing this would leave a dangling pointer.
  const engine::Callback send(com, [com, ids] { com->reqTalismanDecompose(ids); });
  // One precious talisman is enough to ask again for the whole list. The first callback does
  // nothing, and the second sends.
  if (std::ranges::any_of(talismans, &TalismanData::isPrecious)) {
    Game->tinyCom->showModalDialog(
        {.content = stringCfgCom.content("talisman_tips_27"), .callback1 = {com, [] {}}, .callback2 = send});
  } else {
    send();
  }
  destroy();
}

}  // namespace

static const ScreenEntry talismanDecomposeTipsUIEntry("ui.talisman.TalismanDecomposeTipsUI",
                                                      "TalismanDecomposeTipsUI", [] {
                                                        TalismanCom::Ids ids;
                                                        for (const TalismanData& talisman :
                                                             Game->talismanDB->getTailsmanList())
                                                          ids.push_back(talisman.id);
                                                        Game->talismanCom->openTalismanDecomposeTipsUI(ids);
                                                      });

void TalismanCom::openTalismanDecomposeTipsUI(const Ids& ids) {
  std::vector<TalismanData> talismans;
  // Ids without a record are skipped. If none is left, the window still opens, with an empty list.
  for (const std::int64_t id : ids) {
    if (const TalismanData* talisman = Game->talismanDB->getTailsmanDataById(id))
      talismans.push_back(*talisman);
  }
  std::make_shared<TalismanDecomposeTipsUI>(talismans)->addToScene();
}

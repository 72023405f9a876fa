/*
 * Shows the gifts that the player has opened, with the time and the award of each.
 * `openLeagueGiftLogUI` asks the server first, and the screen is only built from the `gift_log` of
 * the reply. The constructor reads the entries into `LeagueGiftLogData`, in the order they came,
 * and `showGift` fills one cell for each. It registers for no redraws, so the list stays as it was
 * when opened.
 */
#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/LeagueGiftConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "ui/common/ItemCell.h"
#include "ui/common/ScreenEntry.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/MemberScreen.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// A gift that the player has opened.
struct LeagueGiftLogData {
  int tid = 0;
  double time = 0;
  std::vector<Triple> award;
};

/// What the player has found in the league's gifts.
class CCLeagueAwardRecord : public MemberScreen {
 public:
  explicit CCLeagueAwardRecord(const Value& log);

 private:
  static void showGift(Widget& cell, const LeagueGiftLogData& gift);
};

CCLeagueAwardRecord::CCLeagueAwardRecord(const Value& log) : MemberScreen("CCLeagueAwardRecord") {
  loadCsb("ui/league/CCLeagueAwardRecord.csb");
  std::vector<LeagueGiftLogData> gifts;
  for (const Value& entry : log.items()) {
    gifts.push_back({entry["tid"].toInt<int>(), entry["time"].toReal(), gainsOf(entry["award"])});
  }
  showList(get<engine::ScrollView>(*root_, "panMain/scvGifts"), get<Widget>(*root_, "panMain/gift"), gifts,
           {this, &showGift}, {.hint = &get<Widget>(*root_, "panMain/txtEmpty")});
  setViewType(ViewType::partScr);
}

void CCLeagueAwardRecord::showGift(Widget& cell, const LeagueGiftLogData& gift) {
  auto& row = get<Widget>(cell, "row");
  // A gift that the config no longer knows leaves its row hidden, while the entry still has its
  // cell in the list.
  row.setVisible(LeagueGiftConfig.find(gift.tid) != nullptr);
  const AttrData kind = Game->attrCom->getAttrData({E_ROLE_ATTR_TYPE::LEAGUE_GIFT, gift.tid});
  const std::string time = TimeEx::FormatTime1(gift.time, true, true);
  write(row, {{"txtName", kind.name}, {"txtTime", stringCfgCom.contentfmt("league_gift_tips5", time)}});
  changeColor(get<engine::Text>(row, "txtName"), kind.name_color, ColorMode::C2);

  auto& item = get<Widget>(row, "panItem");
  item.setVisible(!gift.award.empty());
  // The text is emptied as well as the item hidden, so that no earlier words remain in the cell.
  if (gift.award.empty()) return write(row, {{"txtAward", ""}});
  // Only the first part of an award is shown, as a picture and as words: five of an item named
  // Jade read "Jade*5".
  const Triple& first = gift.award.front();
  addToolAttr(item, first);
  write(row, {{"txtAward", engine::formatText("%s*%s", Game->attrCom->getName(first), first.amount)}});
}

}  // namespace

static const ScreenEntry ccLeagueAwardRecordEntry("ui.league.CCLeagueAwardRecord", "CCLeagueAwardRecord",
                                                  [] { Game->leagueCom->openLeagueGiftLogUI(); });

void LeagueCom::openLeagueGiftLogUI() {
  request(Cmd::league_gift_log, {0}, opening([](const Value& reply) {
            std::make_shared<CCLeagueAwardRecord>(reply["gift_log"])->addToScene();
          }));
}

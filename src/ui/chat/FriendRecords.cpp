/*
 * Fills a panel with interaction records and two counts of what is left for the day. `show` passes
 * the records to `showList` with `showRecord` as the function that fills a row; `showRecord` takes
 * its sentence from `tellRecord` and its gain from `intimacyOf`, which both switch on the kind of
 * record. The records are not kept in a member, so changed data needs another call of `show`.
 */
#include "ui/chat/FriendRecords.h"

#include <algorithm>
#include <string>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/text/Markup.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "rules/Friendship.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayerLine.h"
#include "ui/common/Rewards.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"
#include "util/common_util/Links.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

// Shared by visits and journeys: `show` subtracts what has been used of each from this number.
constexpr int kADay = 5;

/// Each kind has two sentences: for what the other one has done, and for what the player has done.
std::string tellRecord(const InteractRecord& record) {
  // Both sentences of a pair receive the same values, so their placeholders must agree in number
  // and kind.
  const auto one = [](bool byOther, const char* other, const char* own, const auto&... values) {
    return stringCfgCom.contentfmt(byOther ? other : own, values...);
  };
  switch (record.interact_type) {
    case E_INTERACT_TYPE::TRAVEL:
      return one(record.invite_type != 0, "friend_record_invited", "friend_record_travelled") +
             stringCfgCom.contentfmt("travel_tips_8", getAddIntimateFac(record.intimate));
    case E_INTERACT_TYPE::FISH:
      return one(record.is_visited, "friend_record_visited", "friend_record_visit");
    case E_INTERACT_TYPE::FLOWER:
      return one(record.f_type == 1, "friend_record_got_flowers", "friend_record_flowers", record.num);
    // Shards are told here, as would be a kind without its own case. Calling `front()` on an empty
    // vector is undefined, so a record without an award gets a blank name instead.
    default:
      return one(record.c_type == 1, "friend_record_got_shard", "friend_record_shard",
                 record.award.empty() ? "" : ToolDB::getToolName(record.award.front().id));
  }
}

/// How much closer it has brought the two.
std::int64_t intimacyOf(const InteractRecord& record) {
  // These two are keys into `SystemParamConfig`, not amounts of intimacy.
  constexpr int kJourney = 50;
  constexpr int kVisit = 61;
  switch (record.interact_type) {
    case E_INTERACT_TYPE::TRAVEL:
      // If the parameter is 20, a journey with `times` 3 shows 60. `record.intimate` is not used
      // for a journey here; `tellRecord` puts it into the sentence.
      return SystemParamConfig.value(kJourney).toInt() * record.times;
    case E_INTERACT_TYPE::FISH:
      return SystemParamConfig.value(kVisit).toInt();
    case E_INTERACT_TYPE::FLOWER:
      // One point for each flower: a `num` of 9 shows as +9.
      return record.num;
    default:
      return record.intimate;
  }
}

}  // namespace

FriendRecords::FriendRecords(engine::Node& panel) : panel_(panel) {
  const auto tellMore = [] { common_util::openComContentUI(stringCfgCom.content("friend_record_tips")); };
  bindClickFunc(get<Widget>(panel, "btnHelp"), {this, tellMore});
}

void FriendRecords::show(const std::vector<InteractRecord>& records) {
  showList<InteractRecord>(
      get<engine::ScrollView>(panel_, "lv"), get<Widget>(panel_, "panRecordItem"), records,
      {this, [this](Widget& row, const InteractRecord& record) { showRecord(row, record); }},
      {.hint = &get<Widget>(panel_, "txtEmpty")});
  const auto isVisit = [](const InteractRecord& record) {
    return record.interact_type == E_INTERACT_TYPE::FISH;
  };
  // Visits paid by others do not use up the player's own. With two of his and three of theirs, 5 -
  // 2 leaves 3; from the fifth of his own on, the clamp below holds the number at 0.
  const auto visits = std::ranges::count_if(
      records, [&](const InteractRecord& record) { return isVisit(record) && !record.is_visited; });
  // Not every server lets friends visit each other.
  get<Widget>(panel_, "txtVisits").setVisible(std::ranges::any_of(records, isVisit));
  write(panel_, {{"txtVisits",
                  stringCfgCom.contentfmt("friend_visits_left", std::max<std::int64_t>(kADay - visits, 0))},
                 {"txtJourneys", stringCfgCom.contentfmt("friend_journeys_left",
                                                         kADay - Game->travelDB->getInvitedTimes())}});
}

void FriendRecords::showRecord(Widget& row, const InteractRecord& record) {
  const InteractRecord::Other& other = record.otherinfo;
  Widget& line = get<Widget>(row, "line");
  auto& name = get<engine::Text>(line, "txtName");
  changeColor(name, PlayerDB::getDHNameColor(other.dh), ColorMode::C2);
  name.setRichText("<u>" + engine::escapeMarkup(other.nick) + "</u>");  // takes the colour that it finds
  // The id is copied into the callback because the click comes after this call, when the reference
  // `record` may no longer hold.
  bindClickFunc(name, {this, [uid = other.player_id] { openPlayer(uid); }});
  write(line, {{"txtTime", TimeEx::getHHMM(record.time)},
               {"txtWhat", tellRecord(record)},
               {"panHeart/txt", engine::formatText("+%d", intimacyOf(record))}});

  const bool isJourney = record.interact_type == E_INTERACT_TYPE::TRAVEL;
  // A journey counts as under way here only if the other one invited the player; such a row shows
  // the text in place of the awards.
  const bool isUnderWay = isJourney && record.invite_type != 0 && record.state == InteractRecord::UnderWay;
  const bool hasAward = isJourney || record.interact_type == E_INTERACT_TYPE::FISH;
  get<Widget>(line, "txtUnderWay").setVisible(isUnderWay);
  auto& awards = get<engine::ListView>(line, "lvAward");
  awards.setVisible(hasAward && !isUnderWay);
  // Filled only when shown, from the item template that lies on the panel, not in the row.
  if (awards.isVisible()) showRewards(awards, get<Widget>(panel_, "panItem"), record.award);

  Widget& claim = get<Widget>(line, "btnGet");
  claim.setVisible(isJourney && record.state == InteractRecord::AwardWaits);
  // `state` starts as `Done` for each kind, so without the test for a journey, flowers and visits
  // would also be marked as collected.
  get<Widget>(line, "imgGot").setVisible(isJourney && record.state == InteractRecord::Done);
  // The award is claimed by the other player's id, not by the record's. The callback goes with
  // `travelCom` and captures nothing of this panel.
  bindClickFunc(claim, {Game->travelCom,
                        [uid = other.player_id] { Game->travelCom->reqToGetTravelRecordAward(uid, {}); }});
}

/*
 * Turns one parameter of a message into the styled elements that a text shows. `parseParam` wraps
 * the raw values, looks the type up in `kParams` to get a `Piece` of text, colour and tap, and
 * dresses it in the style of its surroundings. Lists of attributes go their own way, because they
 * can give several elements. What each value means differs from type to type and is settled by the
 * table's functions alone.
 */
#include "RichParams.h"

#include <cmath>
#include <map>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "data/AttrCom.h"
#include "data/GameSystemCom.h"
#include "engine/core/Format.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/chat/ChatCom.h"
#include "ui/chat/FriendCom.h"
#include "ui/common/UIManager.h"
#include "ui/role/DhRank.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/slgTeam/MarchActions.h"
#include "ui/talisman/TalismanCom.h"

using engine::Value;

namespace {

using namespace E_CONTENT_TYPE;

/// The values of a parameter. The server sends numbers as texts.
class Values {
 public:
  explicit Values(const std::vector<Value>& values) : values_(values) {}
  const Value& operator[](std::size_t index) const {
    static const Value kNone;
    // A missing value reads as an empty one, so a short message can't reach past the end. The
    // empty one is static because a reference to it is returned.
    return index < values_.size() ? values_[index] : kNone;
  }
  std::int64_t id(std::size_t index) const { return (*this)[index].toNumber().toInt(); }
  int whole(std::size_t index) const { return (*this)[index].toNumber().toInt<int>(); }
  /// "7" for "007".
  std::string text(std::size_t index) const {
    const Value number = (*this)[index].toNumber();
    return number.isNumber() ? number.print() : (*this)[index].print();
  }

 private:
  // Borrowed, so this object must not outlive the parameter. The taps below copy out what they
  // need, since they run after `parseParam` has returned.
  const std::vector<Value>& values_;
};

/// A piece of text, and what it does when it is tapped.
struct Piece {
  std::string text;
  std::optional<engine::Color> color = {};
  std::function<void()> onTap = {};
};

/// Something that the player can own, as everything that shows such things calls and colours it.
Piece thing(int type, const Values& v, bool withAmount = false) {
  const AttrData data = Game->attrCom->getAttrData({type, v.whole(0)});
  // With an amount, the second value is the count: "005" gives the name and "*5".
  return {withAmount ? data.name + "*" + v.text(1) : data.name, data.name_color};
}

Piece attendant(int id, int quality) {
  return {BaseAttendantConfig.name(id) + BaseAttendantConfig.ex_name(id), getAttendantNameColor(quality)};
}

using Parse = std::function<Piece(const Values& v)>;

/// What isn't here shows its first value. Anybody may have written the message, and its words say nothing of
/// what a tap does: so a tap shows something or leads somewhere, and whatever would change anything asks
/// first.
const std::map<int, Parse> kParams{
    {PLAYER_NAME,
     [](const Values& v) {
       return Piece{v.text(1), DhRank::getDHNameColor(v.whole(2)),
                    [uid = v.id(0)] { Game->chatCom->openChatInfoUI(uid); }};
     }},
    {GOTO,
     [](const Values& v) {
       return Piece{v.text(0), {}, [to = Jump{v.whole(1), v.whole(2)}] { Game->gameSystemCom->jump(to); }};
     }},
    {TOOL, [](const Values& v) { return thing(E_ROLE_ATTR_TYPE::TOOL, v); }},
    {TOOL_NAME_NUM, [](const Values& v) { return thing(E_ROLE_ATTR_TYPE::TOOL, v, true); }},
    {ASSETS, [](const Values& v) { return thing(E_ROLE_ATTR_TYPE::ASSETS, v, true); }},
    {EQUIP, [](const Values& v) { return thing(E_ROLE_ATTR_TYPE::EQUIP, v); }},
    {LEAGUE_GIFT, [](const Values& v) { return thing(E_ROLE_ATTR_TYPE::LEAGUE_GIFT, v, true); }},
    {TALISMAN,
     [](const Values& v) {
       Piece talisman = thing(E_ROLE_ATTR_TYPE::TALISMAN, v);
       talisman.onTap = [id = v.whole(0), level = v.whole(1), star = v.whole(2)] {
         Game->talismanCom->openTalismanShareUI(id, level, star);
       };
       return talisman;
     }},
    {ATTENDANT_ID,
     [](const Values& v) { return attendant(v.whole(0), getAttendantQuality(v.whole(0), v.whole(1))); }},
    {ATTENDANT_RARITY,
     [](const Values& v) {
       const auto* row = BaseAttendantConfig.find(v.whole(0));
       // The rarity is shifted by 2 to give the quality: a rarity of 3 becomes 5. An id without a
       // row counts as rarity 0 and so gets 2.
       return attendant(v.whole(0), static_cast<int>(row ? row->rarity : 0) + 2);
     }},
    {ATTENDANT_BREACH,
     [](const Values& v) {
       constexpr int kModel = 2101;  // its breakthroughs have the usual colours
       const int quality = getAttendantQuality(kModel, v.whole(0));
       return Piece{E_ATTENDANT_BREACH_STR(v.whole(0)), getAttendantNameColor(quality)};
     }},
    {ADD_FRIEND,
     [](const Values& v) {
       // `print` keeps a text such as "007" as it was written, where `text` would make it "7".
       return Piece{v[1].print(), {}, [uid = v.id(0)] { Game->friendCom->askToAdd(uid); }};
     }},
    {DELETE_FRIEND,
     [](const Values& v) {
       return Piece{v[1].print(), {}, [uid = v.id(0)] { Game->friendCom->askToDelete(uid); }};
     }},
    {FRIEND_CHIP_WISH,
     [](const Values& v) {
       return Piece{
           v.text(0), {}, [uid = v.id(1), chip = v.whole(2)] { Game->friendCom->reqToSendChip(chip, uid); }};
     }},
    {BATTLE_REVIEW_ID,
     [](const Values& v) {
       return Piece{v[1].print(), {}, [id = v.id(0)] { Game->battleCom->reqToReviewBattle(id); }};
     }},
    {FISH_PIC,
     [](const Values& v) {
       // The tap does nothing, but the function isn't empty, so `parseParam` still gives the
       // element a callback.
       return Piece{v.text(0), {}, [] {}};
     }},
    {GO_TO_ACT,
     [](const Values& v) {
       return Piece{v.text(0), {}, [id = v.whole(1)] { Game->actCom->openActById(id); }};
     }},
    {SLG_SPY_ID,
     [](const Values& v) {
       return Piece{v[1].print(), {}, [id = v[0].toNumber()] { Game->slgCom->openSpyReportUI(id); }};
     }},
    {SLG_BAT_ID,
     [](const Values& v) {
       return Piece{v[1].print(), {}, [id = v[0].toNumber()] { Game->slgCom->opeSlgWarReportUI(id); }};
     }},
    {SLG_POS,
     [](const Values& v) {
       // One number holds both coordinates, the first times 1000 plus the second: 123045 shows as
       // (123,45). The tap passes the whole key on.
       const int key = v.whole(0);
       return Piece{engine::formatText("(%d,%d)", key / 1000, key % 1000), {}, [key] {
                      Game->uiManager->closeView("ChatUI");
                      showOnMap(key, {.atOnce = true});
                    }};
     }},
};

/// Triples one after another, with a mark between them. Each stays in one line.
std::vector<RichElement> parseAttrList(const Values& v, std::size_t count, int contentType) {
  std::vector<RichElement> elements;
  // Only full triples count: with 7 values `i` takes 0 and 3, and the seventh is left out. Fewer
  // than 3 give an empty list.
  for (std::size_t i = 0; i + 2 < count; i += 3) {
    if (i > 0) elements.push_back(parseElementByType(contentType, "、"));
    const AttrData data =
        Game->attrCom->getAttrData({v.whole(i), v.whole(i + 1), v[i + 2].toNumber().toReal()});
    RichElement item = parseElementByType(contentType, data.name + "*" + data.num, data.name_color);
    // This sets the attribute apart from the marks, which keep the outline they were given.
    item.outline.reset();
    item.whole = true;
    elements.push_back(std::move(item));
  }
  return elements;
}

}  // namespace

std::vector<RichElement> parseParam(const RichParam& param, int contentType) {
  const Values values(param.value);
  // Tested before the table, whose functions give one piece each; a list may give many elements or
  // none.
  if (param.type == ATTR_LIST) return parseAttrList(values, param.value.size(), contentType);
  const auto parse = kParams.find(param.type);
  Piece piece = parse == kParams.end() ? Piece{values.text(0)} : parse->second(values);
  // A plain string takes the type of the text around it, anything else keeps its own. The choice
  // settles the element's type and its default colour, which a colour from the piece overrides.
  // Outline and font size come from the surrounding text in either case.
  const int type = param.type == STRING ? contentType : param.type;
  const ContentStyle place = contentStyleOf(contentType);
  RichElement element{type, std::move(piece.text), piece.color.value_or(contentStyleOf(type).color),
                      place.outline, place.fontSize};
  if (piece.onTap) element.callBack = {Game, std::move(piece.onTap)};
  return {element};
}

/*
 * Keeps what the player owns to change his looks, in one list for each kind, and answers which
 * piece is worn, until when it lasts and which picture or skeleton belongs to it. `resetExteriors`
 * empties everything, `readExteriors` fills the lists from the record, and `changeExteriors` then
 * applies single changes. Server entries pass through `pieceOf`, which adds what the config knows
 * of them. Marks for new things are kept beside the lists, and listeners learn of changes through
 * global events.
 */
#include "ui/role/Exteriors.h"

#include <algorithm>

#include "GameClass.h"
#include "config/AttendantSkinConfig.h"
#include "config/EffMgrConfig.h"
#include "config/RoleResConfig.h"
#include "data/LocalDB.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

namespace {

/// The values of `type` in `RoleResConfig` that say more than the kind.
enum RoleResType { ATTENDANT_AVATAR = 3, ATTENDANT_FIGURE = 8 };

constexpr int kMaleFigure = 6001;
constexpr int kFemaleFigure = 6002;

// `noDeadline` is what a missing deadline is read as. If the config has no row for the id, the
// piece is still made, with name, description, type and order left at their defaults.
ExteriorPiece pieceOf(const Value& entry, double noDeadline = 0) {
  ExteriorPiece piece{.id = entry["id"].toInt<int>(),
                      .left_time = entry["deadline"].toReal(noDeadline),
                      .state = entry["state"].toInt<int>()};
  piece.icon = Game->playerCom->getRoleResIcon(piece.id);
  if (const auto* row = RoleResConfig.find(piece.id)) {
    piece.name = row->name;
    piece.desc = row->desc;
    piece.type = static_cast<int>(row->type);
    piece.order = static_cast<int>(row->sort);
  }
  return piece;
}

/// What he has for good may have come again for a time: he keeps the first.
void removeLast(Exteriors::Pieces& pieces, int id) {
  const auto last = std::ranges::find(pieces.rbegin(), pieces.rend(), id, &ExteriorPiece::id);
  // `erase` needs a forward iterator, and the base of a reverse one points one place further on;
  // hence the step before `base()`. With the ids 7, 3, 7 and a removal of 7, the third goes and
  // the first stays.
  if (last != pieces.rend()) pieces.erase(std::next(last).base());
}

// No row, or a path of 0, gives an empty string.
std::string spineOf(int id) {
  const auto* row = RoleResConfig.find(id);
  return row && row->spine_path != 0 ? EffMgrConfig.file_name(std::to_string(row->spine_path)) : "";
}

// The player's id is in the key, so that players sharing a device each have their own mark.
std::string newSkinKey() { return Game->playerDB->getPlayerUid().print() + "new_pomeli_skin"; }

}  // namespace

void Exteriors::resetExteriors() {
  pieces_.clear();
  hasNewTitle_ = false;
  avatarRed_.clear();
  for (const std::int64_t id : RoleResConfig.getIds()) {
    const auto& row = *RoleResConfig.find(id);
    // Only companions' avatars that have to be activated get an entry, stored under the companion
    // and not under the avatar. `updateAvatarRedData` passes over companions without one.
    if (row.type == ATTENDANT_AVATAR && row.is_need_activate == 1) {
      avatarRed_[static_cast<int>(row.attendant_tid)] = {.avatar_id = static_cast<int>(id)};
    }
  }
}

// --- what the server says ---

void Exteriors::readExteriors(const Value& record) {
  using namespace E_ROLE_SHAPE_TYPE;
  constexpr double kNever = -1;
  const auto read = [&](int kind, const char* field, double noDeadline = 0) {
    // The access creates the list even when the record has no entries for the kind.
    // `changeExteriors` counts on that, as it skips kinds without a list.
    Pieces& pieces = pieces_[kind];
    pieces.clear();
    for (const Value& entry : record[field].items()) pieces.push_back(pieceOf(entry, noDeadline));
  };
  read(AVATAR, "avatar");
  read(PENDANT, "pendant");
  read(TITLE, "title");
  // Figures without a deadline are given -1, where the other kinds get 0.
  read(FIGURE, "bust", kNever);
  read(POMELI, "fish_skin");
}

void Exteriors::changeExteriors(int operation, const Value& entries) {
  enum { Add, Update, Remove };
  // Changes that come before the record has been read are dropped; there is no list yet to apply
  // them to.
  if (pieces_.empty()) return;
  for (const Value& entry : entries.items()) {
    const ExteriorPiece piece = pieceOf(entry);
    const auto* row = RoleResConfig.find(piece.id);
    // The entry doesn't name its kind, so `sub_type` in the config decides which list it belongs
    // to.
    const int kind = row ? static_cast<int>(row->sub_type) : 0;
    const auto found = pieces_.find(kind);
    if (found == pieces_.end()) continue;
    Pieces& pieces = found->second;
    if (operation == Add) pieces.push_back(piece);
    // The same id may be in the list twice, and one removal takes away one of them.
    if (operation == Remove) removeLast(pieces, piece.id);
    if (operation == Update) {
      // Every piece with this id is replaced; an update for a piece that he hasn't got adds
      // nothing.
      for (ExteriorPiece& own : pieces) {
        if (own.id == piece.id) own = piece;
      }
    }
    // Has to follow the change of the list, since the mark depends on whether the avatar is owned
    // now.
    if (kind == E_ROLE_SHAPE_TYPE::AVATAR) updateAvatarRedData(static_cast<int>(row->attendant_tid));
    if (kind == E_ROLE_SHAPE_TYPE::TITLE && operation == Add) setTitleMark(true);
    // This mark is written to the local store, while the one for titles is a plain member that
    // `resetExteriors` clears.
    if (kind == E_ROLE_SHAPE_TYPE::POMELI && operation == Add)
      Game->localDB->setBoolForKey(newSkinKey(), true);
  }
  // Sent once for the whole batch, so listeners see the lists when all entries are in.
  Game->dispatchCustomEvent(GlobalEvent::GAME_PERSON_MODIFY_IMG);
}

// --- lists ---

const Exteriors::Pieces& Exteriors::piecesOf(int kind) const {
  // Lives as long as the program, so a reference can be returned for an unknown kind too, without
  // adding a list for it.
  static const Pieces none;
  const auto found = pieces_.find(kind);
  return found == pieces_.end() ? none : found->second;
}

// Gives the first piece with the id, or null. The pointer leads into the list, so use it before
// the list changes again.
const ExteriorPiece* Exteriors::findPiece(int kind, int id) const {
  const Pieces& pieces = piecesOf(kind);
  const auto found =
      std::find_if(pieces.begin(), pieces.end(), [id](const auto& piece) { return piece.id == id; });
  return found == pieces.end() ? nullptr : &*found;
}

/// The last one, should there be several.
std::optional<int> Exteriors::getWorn(int kind) const {
  const Pieces& pieces = piecesOf(kind);
  const auto worn =
      std::find_if(pieces.rbegin(), pieces.rend(), [](const auto& piece) { return piece.state == 1; });
  return worn == pieces.rend() ? std::nullopt : std::optional(worn->id);
}

// 0 may mean that he hasn't got the piece or that it came without a deadline; `findPiece` tells
// the two apart.
double Exteriors::getDeadline(int kind, int id) const {
  const ExteriorPiece* piece = findPiece(kind, id);
  return piece ? piece->left_time : 0;
}

void Exteriors::markWorn(int kind, int id) {
  const auto found = pieces_.find(kind);
  if (found == pieces_.end()) return;
  // One pass puts the piece on and takes the others of its kind off. An id that isn't in the list
  // leaves the kind with nothing worn. No event is sent here; `wear` adds it.
  for (ExteriorPiece& piece : found->second) piece.state = piece.id == id ? 1 : 0;
}

void Exteriors::wear(int kind, int id) {
  markWorn(kind, id);
  Game->dispatchCustomEvent(GlobalEvent::GAME_PERSON_MODIFY_IMG);
}

// --- pictures and skeletons ---

std::string Exteriors::getAvatarIcon(int id) { return Game->playerCom->getRoleResIcon(id); }

std::string Exteriors::getCurPendantIcon() const {
  return Game->playerCom->getRoleResIcon(getCurPendantId());
}

std::string Exteriors::getCurFigureIcon() const { return Game->playerCom->getRoleResIcon(getCurFigureId()); }

std::string Exteriors::getCurTitleSpineAni() const { return spineOf(getCurTitleId()); }

std::string Exteriors::getFigureSpine(int id, std::optional<int> skin) {
  const auto* row = RoleResConfig.find(id);
  // A skin of 0 asks for the figure's own skeleton. Leaving the skin out is a different case: an
  // empty optional doesn't equal 0, so a companion's figure goes on to the skin which that
  // companion has now, with the figure's id serving as the companion's.
  if (!row || row->type != ATTENDANT_FIGURE || skin == 0) return spineOf(id);
  return AttendantSkinConfig.spine_path(skin ? *skin : Game->attendantDB->getAttendantDataByTid(id)->skin_id);
}

std::string Exteriors::getGenderFigure() {
  return spineOf(Game->playerDB->getGender() == 1 ? kMaleFigure : kFemaleFigure);
}

std::string Exteriors::getMoveFigureSpine(std::optional<int> gender) {
  return "battle/model/" + getMoveFigureSpineConfigKey(gender) + "/skeleton";
}

std::string Exteriors::getMoveFigureSpineConfigKey(std::optional<int> gender) {
  // A given gender goes before the player's own. Only 2 leads to "110"; other values take "120".
  return gender.value_or(Game->playerDB->getGender()) == 2 ? "110" : "120";
}

// --- what is new ---

void Exteriors::setTitleMark(bool isNew) {
  hasNewTitle_ = isNew;
  Game->dispatchCustomEvent(GlobalEvent::ROLE_RED_NOTIFY);
}

// Empty when he hasn't got the skin, which keeps that apart from an owned skin whose state is 0.
std::optional<int> Exteriors::getPomeliSkinState(int id) const {
  const ExteriorPiece* piece = findPiece(E_ROLE_SHAPE_TYPE::POMELI, id);
  return piece ? std::optional(piece->state) : std::nullopt;
}

bool Exteriors::hasNewPomeliSkin() const { return Game->localDB->getBoolForKey(newSkinKey()); }

void Exteriors::clearNewSkinTips() {
  // Without a mark there is nothing to write, and listeners are spared an event.
  if (!hasNewPomeliSkin()) return;
  Game->localDB->setBoolForKey(newSkinKey(), false);
  Game->dispatchCustomEvent(GlobalEvent::GAME_PERSON_MODIFY_IMG);
}

void Exteriors::updateAvatarRedData(int companion) {
  const auto found = avatarRed_.find(companion);
  // The mark is on as long as the avatar isn't owned, and goes off once it is.
  if (found != avatarRed_.end()) found->second.is_show_red = !isHaveThisAvatar(found->second.avatar_id);
}

// A yes or no as a number: three marked companions still give 1.
int Exteriors::getAvatarRedNum() const {
  return std::any_of(avatarRed_.begin(), avatarRed_.end(),
                     [](const auto& entry) { return entry.second.is_show_red; })
             ? 1
             : 0;
}

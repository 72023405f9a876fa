#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "types/CommType.h"

/// A look that the player owns: a row of `RoleResConfig`.
struct ExteriorPiece {
  int id = 0;
  double left_time = 0;  // when it expires, 0 or less for never
  int state = 0;         // 1 while it is worn
  std::string name;
  std::string desc;
  int type = 0;
  int order = 0;
  std::string icon;
};

/// What the player can wear, one list for each kind, an `E_ROLE_SHAPE_TYPE`; a part of his record.
class Exteriors {
 public:
  using Pieces = std::vector<ExteriorPiece>;

  // --- of any kind ---
  bool isOwned(int kind, int id) const { return findPiece(kind, id) != nullptr; }
  /// When it expires, 0 or less for never and for what he doesn't own.
  double getDeadline(int kind, int id) const;
  /// Nothing while he wears none.
  std::optional<int> getWorn(int kind) const;

  // --- head portraits ---
  const Pieces& getRoleAvatar() const { return piecesOf(E_ROLE_SHAPE_TYPE::AVATAR); }
  int getCurAvatarId() const { return getWorn(E_ROLE_SHAPE_TYPE::AVATAR).value_or(1); }
  std::string getCurAvatarIcon() const { return getAvatarIcon(getCurAvatarId()); }
  static std::string getAvatarIcon(int id);
  double getAvatarLeftTime(int id) const { return getDeadline(E_ROLE_SHAPE_TYPE::AVATAR, id); }
  bool isHaveThisAvatar(int id) const { return isOwned(E_ROLE_SHAPE_TYPE::AVATAR, id); }
  void updateCurRoleAvatar(int id) { wear(E_ROLE_SHAPE_TYPE::AVATAR, id); }

  // --- their frames ---
  const Pieces& getPendant() const { return piecesOf(E_ROLE_SHAPE_TYPE::PENDANT); }
  int getCurPendantId() const { return getWorn(E_ROLE_SHAPE_TYPE::PENDANT).value_or(0); }
  std::string getCurPendantIcon() const;
  double getPendantLeftTime(int id) const { return getDeadline(E_ROLE_SHAPE_TYPE::PENDANT, id); }
  bool isHaveThisPendant(int id) const { return isOwned(E_ROLE_SHAPE_TYPE::PENDANT, id); }
  void updateCurPendant(int id) { wear(E_ROLE_SHAPE_TYPE::PENDANT, id); }

  // --- titles ---
  const Pieces& getRoleTitle() const { return piecesOf(E_ROLE_SHAPE_TYPE::TITLE); }
  int getCurTitleId() const { return getWorn(E_ROLE_SHAPE_TYPE::TITLE).value_or(3000); }
  std::string getCurTitleSpineAni() const;
  double getTitleLeftTime(int id) const { return getDeadline(E_ROLE_SHAPE_TYPE::TITLE, id); }
  bool isHaveThisTitle(int id) const { return isOwned(E_ROLE_SHAPE_TYPE::TITLE, id); }
  void updateCurTitle(int id) { wear(E_ROLE_SHAPE_TYPE::TITLE, id); }
  /// A title has come that the player hasn't looked at.
  void setTitleMark(bool isNew);
  bool getTitleMark() const { return hasNewTitle_; }

  // --- busts ---
  const Pieces& getFigure() const { return piecesOf(E_ROLE_SHAPE_TYPE::FIGURE); }
  int getCurFigureId() const { return getWorn(E_ROLE_SHAPE_TYPE::FIGURE).value_or(6001); }
  std::string getCurFigureIcon() const;
  double getFigureLeftTime(int id) const { return getDeadline(E_ROLE_SHAPE_TYPE::FIGURE, id); }
  bool isHaveThisFigure(int id) const { return isOwned(E_ROLE_SHAPE_TYPE::FIGURE, id); }
  void updateCurFigure(int id) { wear(E_ROLE_SHAPE_TYPE::FIGURE, id); }
  /// The skeleton. A companion's bust wears the given skin, 0 for its own look, or what the companion wears.
  static std::string getFigureSpine(int id, std::optional<int> skin = {});
  std::string getFigureSpine() const { return getFigureSpine(getCurFigureId()); }
  /// The bust of the player's gender.
  static std::string getGenderFigure();
  /// The skeleton that walks, and its key of `EffMgrConfig`; by default of the player's gender.
  static std::string getMoveFigureSpine(std::optional<int> gender = {});
  static std::string getMoveFigureSpineConfigKey(std::optional<int> gender = {});

  // --- skins of the protagonist in the dungeon screens ---
  const Pieces& getPomeliSkin() const { return piecesOf(E_ROLE_SHAPE_TYPE::POMELI); }
  std::optional<int> getPomeliSkinState(int id) const;
  bool isSkinAct(int id) const { return isOwned(E_ROLE_SHAPE_TYPE::POMELI, id); }
  bool isSwinSkinAct() const { return isSkinAct(4002); }
  std::optional<int> getActPomeliSkinId() const { return getWorn(E_ROLE_SHAPE_TYPE::POMELI); }
  void setPomeliSkin(int id) { markWorn(E_ROLE_SHAPE_TYPE::POMELI, id); }
  /// A skin has come that the player hasn't looked at. This device remembers it.
  bool hasNewPomeliSkin() const;
  void clearNewSkinTips();

  // --- red dots ---
  /// The companion is there, or its portrait has changed: it may have one to activate.
  void updateAvatarRedData(int companion);
  int getAvatarRedNum() const;
  int getRoleChangeShapeRedNum() const { return getAvatarRedNum() + (hasNewTitle_ ? 1 : 0); }

 protected:
  Exteriors() { resetExteriors(); }
  void resetExteriors();
  /// Takes the lists of the player's record.
  void readExteriors(const engine::Value& record);
  /// Adds, changes or removes pieces.
  void changeExteriors(int operation, const engine::Value& entries);

 private:
  const Pieces& piecesOf(int kind) const;
  const ExteriorPiece* findPiece(int kind, int id) const;
  void markWorn(int kind, int id);
  void wear(int kind, int id);

  std::map<int, Pieces> pieces_;  // by kind; empty before the record arrives
  bool hasNewTitle_ = false;
  /// Portraits that come with a companion.
  struct AvatarRed {
    int avatar_id;
    bool is_show_red = false;
  };
  std::map<int, AvatarRed> avatarRed_;  // by companion
};

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/RoleResConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Badge.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/CommType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "util/component/RecordList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;
using namespace E_ROLE_SHAPE_TYPE;

namespace {

constexpr float kTitleScale = 0.75F;

/// A tab: one kind of looks.
struct Kind {
  const char* tip;
  const char* missing;  // says that the player doesn't own the chosen one
  bool (Exteriors::*has)(int id) const;
  double (Exteriors::*getDeadline)(int id) const;
};
const Kind& kindOf(int tab) {
  static const std::array<Kind, 3> kinds{{
      {"role_tips_12", "role_tips_20", &Exteriors::isHaveThisAvatar, &Exteriors::getAvatarLeftTime},
      {"role_tips_13", "role_tips_21", &Exteriors::isHaveThisPendant, &Exteriors::getPendantLeftTime},
      {"role_tips_14", "role_tips_22", &Exteriors::isHaveThisTitle, &Exteriors::getTitleLeftTime},
  }};
  return kinds[static_cast<std::size_t>(tab - AVATAR)];
}

/// A line of the list: the title of a group, or some of its looks.
struct LookRow {
  std::string title;
  std::vector<int> looks;
  bool operator==(const LookRow&) const = default;
};

/// Where the player chooses the portrait, the frame around it and the title that others see.
class RoleChangeShapeUI : public UIer {
 public:
  RoleChangeShapeUI();

 private:
  void onChangeState(int tab);
  void listLooks();
  void addGroup(std::vector<int> looks, std::size_t perRow);
  bool isOwned(int look) const { return (Game->playerDB->*kindOf(tab_).has)(look); }
  bool canActivate(int look) const;
  int& chosen() { return chosen_[static_cast<std::size_t>(tab_ - AVATAR)]; }

  void showAll();
  void showTabs();
  void showRow(Widget& cell, const LookRow& row);
  void showLook(Widget& cell, int look);
  void showChosen();
  void onSecondEvent() override;
  void updateSelected(int look);
  void onBtnConfirmClicked();

  int tab_ = AVATAR;
  std::array<int, 3> chosen_{};
  std::vector<LookRow> rows_;
  RadioDecorator* tabs_ = nullptr;
  std::shared_ptr<engine::ScrollView> _lv;
  std::shared_ptr<Widget> _panTitle;
  std::shared_ptr<Widget> _panItem;
  std::shared_ptr<Widget> _panTitleItem;
  std::shared_ptr<Widget> _panRole;
  std::shared_ptr<Widget> _txtTime;
};

RoleChangeShapeUI::RoleChangeShapeUI() : UIer("roleChangeShapeUI", Game->playerCom) {
  loadCsb("ui/role/roleChangeShape.csb");
  bindWidgetList(*_root, {
                             {"panMain/lv", _lv},
                             {"panMain/panTitle", _panTitle},
                             {"panMain/panItem", _panItem},
                             {"panMain/panTitleItem", _panTitleItem},
                             {"panMain/panAvatar/panRole", _panRole},
                             {"panMain/panAvatar/txtTime", _txtTime},
                             {"panMain/btnConfirm", {this, [this] { onBtnConfirmClicked(); }}},
                         });
  tabs_ = &RadioDecorator::decorate(
      get<Widget>(*_root, "panMain/panTabs"),
      {.callback = {this, [this](CheckBox& tab, bool) { onChangeState(tab.getTag()); }}});
  tabs_->setRadioSelected(tab_, false);
  setViewType(ViewType::partScr);
  onChangeState(tab_);
  redrawOn({{{11103}, [this] { showAll(); }}});
  scheduleUpdate();
}

void RoleChangeShapeUI::onChangeState(int tab) {
  const PlayerDB& own = *Game->playerDB;
  tab_ = tab;
  chosen_ = {own.getCurAvatarId(), own.getCurPendantId(), own.getCurTitleId()};
  listLooks();
  showAll();
}

// --- the list, whose order stays until the tab changes ---

void RoleChangeShapeUI::listLooks() {
  struct Group {
    int type;
    const char* title;
  };
  static const std::vector<Group> avatars{{1, "role_tips_15"}, {2, "role_tips_16"}, {3, "role_tips_17"}};
  static const std::vector<Group> pendants{{4, "role_tips_18"}, {5, "role_tips_19"}};
  const auto find = [](auto belongs) {
    std::vector<int> looks;
    for (const std::int64_t id : RoleResConfig.getIds()) {
      if (belongs(*RoleResConfig.find(id))) looks.push_back(static_cast<int>(id));
    }
    return looks;
  };
  rows_.clear();
  if (tab_ == TITLE) return addGroup(find([](const auto& row) { return row.sub_type == TITLE; }), 3);
  for (const Group& group : tab_ == AVATAR ? avatars : pendants) {
    const auto looks = find([&group](const auto& row) { return row.type == group.type; });
    if (looks.empty()) continue;
    rows_.push_back({.title = stringCfgCom.content(group.title)});
    addGroup(looks, 5);
  }
}

/// First what the player owns, then what he can activate.
void RoleChangeShapeUI::addGroup(std::vector<int> looks, std::size_t perRow) {
  std::ranges::sort(looks, {}, [this](int look) {
    return std::pair(isOwned(look) ? 0 : canActivate(look) ? 1 : 2, look);
  });
  for (std::size_t i = 0; i < looks.size(); ++i) {
    if (i % perRow == 0) rows_.emplace_back();
    rows_.back().looks.push_back(looks[i]);
  }
}

bool RoleChangeShapeUI::canActivate(int look) const {
  const auto* row = RoleResConfig.find(look);
  return row && row->is_need_activate == 1 && !isOwned(look) &&
         Game->attendantDB->isHaveAttendant(row->attendant_tid);
}

// --- what shows ---

void RoleChangeShapeUI::showAll() {
  showTabs();
  showList(*_lv,
           {this,
            [this](const LookRow& row) {
              return !row.title.empty() ? _panTitle : tab_ == TITLE ? _panTitleItem : _panItem;
            }},
           rows_, {this, [this](Widget& cell, const LookRow& row) { showRow(cell, row); }});
  showChosen();
}

void RoleChangeShapeUI::showTabs() {
  if (tab_ == TITLE && Game->playerDB->getTitleMark()) Game->playerDB->setTitleMark(false);
  for (CheckBox* tab : tabs_->getRadioChildren()) {
    const int waiting = tab->getTag() == AVATAR  ? Game->playerDB->getAvatarRedNum()
                        : tab->getTag() == TITLE ? int{Game->playerDB->getTitleMark()}
                                                 : 0;
    showBadge(get<Widget>(*tab, "badge"), waiting);
  }
}

void RoleChangeShapeUI::showRow(Widget& cell, const LookRow& row) {
  if (!row.title.empty()) return write(cell, {{"labTitle", row.title}});
  const auto places = engine::family<Widget>(cell, "pan");
  for (std::size_t i = 0; i < places.size(); ++i) {
    places[i]->setVisible(i < row.looks.size());
    if (i < row.looks.size()) showLook(*places[i], row.looks[i]);
  }
}

void RoleChangeShapeUI::showLook(Widget& cell, int look) {
  const bool canBeActivated = canActivate(look);
  get<Widget>(cell, "imgUnactive").setVisible(!isOwned(look) && !canBeActivated);
  get<Widget>(cell, "imgCanActivate").setVisible(canBeActivated);
  get<Widget>(cell, "imgSelected").setVisible(look == chosen());
  bindClickFunc(cell, {this, [this, look] { updateSelected(look); }});
  if (tab_ == TITLE) {
    write(cell, {{"txtName", RoleResConfig.name(look)}});
    Game->componentRender->createTitleSpine(get<Widget>(cell, "pan"), look, kTitleScale);
  } else {
    Game->componentRender->renderPanRoleHead(
        get<Widget>(cell, "head"),
        {.avatar_id = tab_ == AVATAR ? look : 0, .pendant_id = tab_ == PENDANT ? look : 0});
  }
}

void RoleChangeShapeUI::showChosen() {
  const auto* row = RoleResConfig.find(chosen());
  const bool isTitle = tab_ == TITLE && row;
  Game->componentRender->renderPanRoleHead(
      *_panRole,
      {.avatar_id = chosen_[0], .pendant_id = chosen_[1], .title = chosen_[2], .title_scale = kTitleScale});
  write(*_root, {{"panMain/panAvatar/labDes", row ? row->name : ""},
                 {"panMain/panAvatar/labTips", stringCfgCom.content(kindOf(tab_).tip)},
                 {"panMain/panAvatar/labAttrDesc", isTitle ? row->attr_desc : ""},
                 {"panMain/panAvatar/labAttrSource", isTitle ? row->source_desc : ""}});
  onSecondEvent();
}

void RoleChangeShapeUI::onSecondEvent() {
  const double deadline = (Game->playerDB->*kindOf(tab_).getDeadline)(chosen());
  _txtTime->setVisible(deadline > 0);
  const double left = std::max(0.0, deadline - TimeUtil->getCurTimeStamp());
  write(*_txtTime, {{"labTime", TimeEx::Get24FormatStr(left)}});
}

// --- what the player does ---

void RoleChangeShapeUI::updateSelected(int look) {
  chosen() = look;
  if (!canActivate(look)) return showAll();
  Game->playerCom->reqToActivateRoleShape(static_cast<int>(RoleResConfig.attendant_tid(look)), AVATAR);
}

void RoleChangeShapeUI::onBtnConfirmClicked() {
  if (!isOwned(chosen())) return Game->tipMsg(stringCfgCom.content(kindOf(tab_).missing));
  Game->playerCom->reqExteriorChange(tab_, chosen());
}

}  // namespace

static const ScreenEntry screenEntry("ui.role.roleChangeShapeUI", "roleChangeShapeUI",
                                     [] { Game->playerCom->openRoleChangeShapeUI(); });

void PlayerCom::openRoleChangeShapeUI() { std::make_shared<RoleChangeShapeUI>()->addToScene(); }

/*
 * Fills a card layout with one companion and settles what a tap on it does. showCompanionCard
 * first works out whether the companion counts as there, and that answer drives both the chips and
 * the default darkness. The looks go into the inner panel, while chips and red dot go to the card
 * around it. Child widgets are looked up by name and skipped where a layout lacks them, so one
 * routine serves many cells.
 */
#include "ui/attendant/CompanionCard.h"

#include <algorithm>

#include "GameClass.h"
#include "config/AttAtlasConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/common/Clicks.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/WidgetLooks.h"
#include "ui/tool/ToolCom.h"
#include "ui/wards/WardsCom.h"

using engine::find;
using engine::ImageView;
using engine::Text;
using engine::Value;
using engine::Widget;

namespace {

constexpr std::uint8_t kDark = 170;  // portraits stay recognisable

void showPicture(Widget& card, const char* name, const std::string& path) {
  if (auto* image = find<ImageView>(card, name)) image->loadTexture(path);
}

void showWords(Widget& card, const char* name, const std::string& words) {
  if (auto* label = find<Text>(card, name)) label->setString(words);
}

void showLooks(Widget& shown, const AttendantData& companion, const CardOptions& options) {
  showPicture(shown, "img", companion.icon);
  if (auto* portrait = find<ImageView>(shown, "img")) {
    // Written on every call, so that a reused cell doesn't keep the id of an earlier companion;
    // for another player's companion the key is emptied.
    portrait->setExData(guideKey, options.isOther ? Value() : Value(companion.id));
  }
  showPicture(shown, "imgColor", companion.quality_icon);
  // The number in the file name is the rarity plus 2: rarity 1 loads board_sc03.png.
  showPicture(shown, "imgGround",
              engine::formatText("gameres/attendant/board_sc0%d.png", companion.rarity + 2));
  showPicture(shown, "imgRace", getAttendantRaceIcon(companion.quality, companion.race));
  AttendantCom::dealWithRarity(shown, companion.rarity);
  if (auto* name = find<Text>(shown, "labName")) {
    name->setString(companion.name);
    changeColor(*name, getAttendantNameColor(companion.quality), ColorMode::C2);
  }
  showWords(shown, "labStar",
            options.showsStar ? stringCfgCom.contentfmt("attendant_star", companion.star)
                              : stringCfgCom.contentfmt("attendant_gradation", getGradation(companion.tid)));
  showWords(shown, "labLine", options.line);
}

void showChips(Widget& card, const ChipCount& chips) {
  if (auto* bar = find<Widget>(card, "panChips")) {
    bar->setVisible(chips.held > 0);
    // Only the bar is capped, not the words: 12 chips held of 10 needed fill it 10 of 10, and the
    // text reads 12/10.
    Game->componentRender->renderLoadingBar(*bar, {.nCurNum = std::min(chips.held, chips.needed),
                                                   .nMaxNum = chips.needed,
                                                   .sDes = fmt::format("{}/{}", chips.held, chips.needed)});
  }
  if (auto* ready = find<Widget>(card, "panReady")) {
    constexpr float kDrawnFor = 120;
    // The scale follows the width of the panel: one that is 60 wide gets 0.5. The flag also turns
    // the effect off in a reused cell.
    showEffect(*ready, "attendant10", chips.isEnough(), {.scale = ready->getContentWidth() / kDrawnFor});
  }
}

}  // namespace

// The order of the cases decides: owning the companion beats composing it, and composing beats
// recruiting. With the default way, enough chips are used at once, and too few lead to the ways of
// gaining them.
void openOrObtain(const AttendantData& companion, const ObtainWay& way) {
  if (Game->attendantDB->isHaveAttendant(companion.id)) {
    Game->attendantCom->openAttendantDetailUI(companion.id);
  } else if (way.composes && getChipCount(companion.tid).isEnough()) {
    Game->toolCom->reqToUseItemByTid(companion.chip_id, 1);
  } else if (way.needDh > 0) {
    Game->wardsCom->openRecruitUI(companion.id, WardsCom::RECRUIT, way.needDh);
  } else {
    Game->wardsCom->openRecruitUI(companion.id, WardsCom::SHOW_GAIN_WAY);
  }
}

void showCompanionCard(Widget& card, const AttendantData& companion, const CardOptions& options) {
  // Another player's companion counts as there, which keeps it free of chips and bright by
  // default.
  const bool isThere = options.isOther || Game->attendantDB->isHaveAttendant(companion.id);
  auto* const inner = find<Widget>(card, "panShow");
  Widget& shown = inner ? *inner : card;
  showLooks(shown, companion, options);
  showChips(card, isThere ? ChipCount() : getChipCount(companion.tid));
  // A given isDark wins in both directions, so false keeps even a missing companion bright.
  setWidgetDarkVal(shown, options.isDark.value_or(!isThere), kDark);
  if (auto* mark = find<Widget>(card, "imgRed")) {
    mark->setVisible(options.isMarked && !options.isOther && checkAttendantRed(companion));
  }
  // The companion is copied into the handler, because a tap can come long after the reference
  // passed in has gone.
  const auto open = [companion] { openOrObtain(companion); };
  bindClickFunc(shown, options.tap ? options.tap : engine::Callback{&shown, open});
}

std::string getLevelStr(const AttendantData& companion) {
  return stringCfgCom.contentfmt("common_lv3", companion.level);
}

std::string getAtlasAttrStr(int tid) {
  const auto* row = AttAtlasConfig.find(tid);
  if (!row || row->attrs.empty()) return {};
  // Only the first bonus of the row makes the line; further ones are left out.
  const Triple& bonus = row->attrs.front();
  return engine::formatText("%s+%s", Game->attrCom->getName(bonus), Value(bonus.amount));
}

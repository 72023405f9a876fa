/*
 * Opens a card of one talisman with its figure, its skill, up to four attribute lines and a button
 * that leads to the ways of gaining its chips. All of it is drawn once, in the constructor, from
 * the record passed in, so the player needn't own the talisman. The opener that takes tid, level
 * and star builds such a record and passes it to the other one.
 */
#include <algorithm>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/common/Reveal.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/talisman/TalismanLines.h"
#include "ui/tool/ToolCom.h"

using engine::get;
using engine::Widget;

namespace {

/// A talisman that somebody shows, or that the player could have, and where to get its chips.
class TalismanShareUI : public UIer {
 public:
  explicit TalismanShareUI(const TalismanData& talisman) : UIer("TalismanShareUI", Game->talismanCom) {
    constexpr std::size_t kRoom = 4;
    // The button captures this by value, because the constructor's argument is a reference that
    // may be gone by the time of a tap.
    const Triple chips = tools(talisman.chip_id, talisman.need_chip_num);
    loadFullCsb("ui/talisman/talismanShareUI.csb");
    bindWidgetList(*root_,
                   {{"panMain/btnConfirm", {this, [chips] { Game->toolCom->openGainWayUI(chips); }}}});
    auto& scene = get<Widget>(*root_, "panMain/panScene");
    showTalisman(scene, talisman);
    floatInPlace(get<Widget>(scene, "panTalisman"));
    showSkill(get<Widget>(*root_, "panMain/panSkill"), talisman.skill);
    std::vector<TalismanLine> lines = talismanLines(talisman);
    // The minimum matters because resize alone would pad a short list with blank lines: six lines
    // become four, but three stay three.
    lines.resize(std::min(lines.size(), kRoom));
    for (TalismanLine& line : lines) line.next.clear();
    showTalismanLines(get<Widget>(*root_, "panMain/panAttr"), std::move(lines));
  }
};

}  // namespace

static const ScreenEntry talismanShareUIEntry("ui.talisman.TalismanShareUI", "TalismanShareUI",
                                              [] { Game->talismanCom->openTalismanShareUI(3017, 42, 6); });

void TalismanCom::openTalismanShareUI(const TalismanData& talisman) {
  std::make_shared<TalismanShareUI>(talisman)->addToScene();
}

void TalismanCom::openTalismanShareUI(int tid, int level, int star) {
  openTalismanShareUI(TalismanDB::parseTalismanData(tid, level, star));
}

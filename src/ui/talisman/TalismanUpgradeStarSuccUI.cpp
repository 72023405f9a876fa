/*
 * Presents a talisman that has just got a star, with its skill and with what the star changed in
 * its attributes. The changes are found by rebuilding the talisman with one star fewer and
 * comparing the star of each line with the present one. The figure stays hidden until the reveal
 * calls back, and a tap on the main panel closes the screen. The opener does nothing when the id
 * isn't among the player's talismans.
 */
#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Reveal.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SkillCard.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/talisman/TalismanCard.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/talisman/TalismanLines.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Widget;

namespace {

/// What the newest star has changed. Of what is still to come, the next attribute and the next percentage
/// show.
std::vector<TalismanLine> linesOfStar(const TalismanData& talisman) {
  // At the lowest star this is the present star itself, so no record below the minimum is asked
  // for.
  const int before = std::max(talisman.star - 1, BaseTalismanConfigTable::MinStarLv);
  // Built for the star before, so the lines hold the old value as value and the new one as next.
  // The level is the same in both, which leaves the star as the only difference.
  std::vector<TalismanLine> lines =
      talismanLines(TalismanDB::parseTalismanData(talisman.tid, talisman.level, before));
  // Indexed by TalismanLine::Kind, so another kind would need another flag.
  bool isKnown[] = {false, false, false};
  // Say star 4 was just reached. Lines with star 0 were there before and stay as they are, the
  // line of star 4 turns into a change from nothing to its value, and of the lines from star 5 on
  // only the first of each kind is kept.
  std::erase_if(lines, [&](TalismanLine& line) {
    if (line.star == 0) return false;
    if (line.star > talisman.star) {
      line.next = std::exchange(line.value, "");
      // Gives back the old flag: false keeps the first line of a kind, true drops the later ones.
      // The nearest star wins because the lines come in the order of their stars.
      return std::exchange(isKnown[line.kind], true);
    }
    line.value = stringCfgCom.content("nothing");
    line.next = stringCfgCom.contentfmt("talisman_tips_25", line.next);
    // Zero marks the attribute as one that the talisman has, so it is drawn with the normal item
    // and not with the disabled one.
    line.star = 0;
    return false;
  });
  return lines;
}

/// A talisman has got another star.
class TalismanUpgradeStarSuccUI : public UIer {
 public:
  explicit TalismanUpgradeStarSuccUI(const TalismanData& talisman)
      : UIer("TalismanUpgradeStarSuccUI", Game->talismanCom) {
    loadFullCsb("ui/talisman/talismanUpgradeStarSuccUI.csb");
    std::shared_ptr<Widget> panMain;
    bindWidgetList(*root_, {{"panMain", panMain, {this, [this] { onClose(); }}}});
    auto& figure = get<Widget>(*panMain, "panTalisman");
    figure.setVisible(false);
    showTalisman(*panMain, talisman);
    showSkill(get<Widget>(*panMain, "panSkill"), talisman.skill);
    showTalismanLines(get<Widget>(*panMain, "panLines"), linesOfStar(talisman));
    // The callback runs after the constructor has returned. The captured reference names a widget
    // of the layout and not a local, so it holds as long as the layout does.
    playReveal(*panMain, {this, [&figure] {
                            common_util::playSoundByConfig("neidan_cuilian");
                            figure.setVisible(true);
                            floatInPlace(figure);
                          }});
  }
};

}  // namespace

static const ScreenEntry talismanUpgradeStarSuccUIEntry(
    "ui.talisman.TalismanUpgradeStarSuccUI", "TalismanUpgradeStarSuccUI", [] {
      const TalismanData* talisman = Game->talismanDB->getFirstOpendTalisman();
      if (talisman) Game->talismanCom->openTalismanUpgradeStarSuccUI(talisman->id);
    });

void TalismanCom::openTalismanUpgradeStarSuccUI(std::int64_t id) {
  const TalismanData* talisman = Game->talismanDB->getTailsmanDataById(id);
  if (talisman) std::make_shared<TalismanUpgradeStarSuccUI>(*talisman)->addToScene();
}

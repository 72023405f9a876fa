/*
 * Builds a screen from the lines that talismanLines gives for one talisman, with the base ones
 * left out. The constructor does all the layout; openTalismanAttrUI makes the screen and adds it
 * to the scene, and the screen entry opens it with a fixed sample talisman.
 */
#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/talisman/TalismanLines.h"

namespace {

/// What the stars of a talisman bring.
class TalismanAttrUI : public UIer {
 public:
  explicit TalismanAttrUI(const TalismanData& talisman) : UIer("TalismanAttrUI", Game->talismanCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/talisman/talismanAttrUI.csb");
    // A list of its own, so that lines can be dropped and changed before it is moved on.
    std::vector<TalismanLine> lines = talismanLines(talisman);
    std::erase_if(lines, [](const TalismanLine& line) { return line.kind == TalismanLine::Base; });
    for (TalismanLine& line : lines) line.next.clear();
    showTalismanLines(engine::get<engine::Widget>(*root_, "panMain"), std::move(lines));
  }
};

}  // namespace

static const ScreenEntry talismanAttrUIEntry("ui.talisman.TalismanAttrUI", "TalismanAttrUI", [] {
  Game->talismanCom->openTalismanAttrUI(TalismanDB::parseTalismanData(3017, 42, 6));
});

void TalismanCom::openTalismanAttrUI(const TalismanData& talisman) {
  std::make_shared<TalismanAttrUI>(talisman)->addToScene();
}

/*
 * Puts up a list of companions, with a button on each row to choose it or take it out, and reports
 * the outcome as an event. The list itself comes from `CompanionPickPage`, which calls
 * `showButtons` for a row; the clicks bound there lead to `choose`, which sends the event and
 * closes the screen. Whoever opened it learns the result only by listening to that event.
 */
#include <algorithm>
#include <vector>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "types/GlobalEvent.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/CompanionPickPage.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// Lets the player choose one of his companions, which `ON_CHOOSE_ATTENDANT` tells; one that is chosen
/// already can be taken out.
class AttendantSelectUI : public CompanionPickPage {
 public:
  AttendantSelectUI(int race, const std::vector<int>& chosen)
      : CompanionPickPage("attendantSelectUI", Game->attendantCom, "ui/attendant/attendantSelectUI.csb",
                          race),
        chosen_(chosen) {}

 private:
  void showButtons(Widget& row, const AttendantPtr& companion) override {
    // Compared by id, so the caller's list must hold companion ids.
    const bool isChosen = std::ranges::count(chosen_, companion->id) > 0;
    // An empty record tells the listeners that the companion is taken out; a record with `id`
    // names the one to put in.
    const Value choice = isChosen ? Value::record({}) : Value::record({{"id", companion->id}});
    Widget& shown = get<Widget>(row, "panShow");
    // The whole row and both buttons do the same thing. `choice` is copied into each click, as the
    // local one is gone by then.
    for (Widget* target : {&shown, &get<Widget>(shown, "btnUse"), &get<Widget>(shown, "btnDelete")}) {
      bindClickFunc(*target, {this, [this, choice] { choose(choice); }});
    }
    get<Widget>(shown, "btnUse").setVisible(!isChosen);
    get<Widget>(shown, "btnDelete").setVisible(isChosen);
  }

  void choose(const Value& companion) {
    Game->dispatchCustomEvent(GlobalEvent::ON_CHOOSE_ATTENDANT, companion);
    destroy();
  }

  // A copy, because rows may be drawn after the caller's list is gone.
  std::vector<int> chosen_;
};

}  // namespace

static const ScreenEntry attendantSelectUIEntry("ui.attendant.attendantSelectUI", "attendantSelectUI",
                                                [] { Game->attendantCom->openAttendantSelectUI(0, {2101}); });

void AttendantCom::openAttendantSelectUI(int race, const std::vector<int>& chosen) {
  std::make_shared<AttendantSelectUI>(race, chosen)->addToScene();
}

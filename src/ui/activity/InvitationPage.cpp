/*
 * Builds an activity page that holds little more than a button leading elsewhere and a figure
 * beside it. The constructor does nearly all the work from the first content entry of the
 * activity: its goal row gives the button its action and title, and its awards decide whose figure
 * stands in the scene. Later on only the time in the header is redrawn, from the second event.
 */
#include <vector>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/BaseAttendantConfig.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolDB.h"

using engine::get;
using engine::Widget;

namespace {

/// The companion whom an activity is about: one of the things that belong to it is his. 0 for none.
int findCompanion(int item) {
  // The order of the awards decides: the first one that maps to a positive attendant id wins, and
  // the rest are not looked at.
  for (const Triple& thing : ActivityContentConfig.award(item)) {
    if (const int companion = ToolDB::getItemToAttendantId(thing.id); companion > 0) return companion;
  }
  return 0;
}

/// An activity that only leads somewhere. Whom it is about asks the player there, or else the companion of
/// the road.
class InvitationPage : public UIer {
 public:
  InvitationPage(int activity, GoalPlace place) : UIer("InvitationPage", Game->actCom), activity_(activity) {
    loadCsb("ui/activity/invitation.csb");
    showActHeader(get<Widget>(*root_, "header"), activity);
    const std::vector<ActContent> items = Game->actCom->getDB().getActData(activity);
    // Without entries only the header is shown, since front() on an empty vector is undefined.
    if (items.empty()) return;
    const GoalRow row = goalRowOf(items.front(), place);
    bindWidgetList(*root_, {{"btnGoto", row.go}});
    setTitleString(get<Widget>(*root_, "btnGoto"), row.goTitle);
    showFigure(findCompanion(items.front().content_id));
    scheduleUpdate();
  }

 private:
  void onSecondEvent() override { showActTime(get<Widget>(*root_, "header"), activity_); }

  void showFigure(int companion) {
    constexpr float kSize = 0.6F;
    Widget& scene = get<Widget>(*root_, "panScene");
    if (companion > 0) {
      // The figure wears the default skin of that companion.
      showCompanionFigure(get<Widget>(scene, "panFigure"), companion,
                          static_cast<int>(BaseAttendantConfig.default_skin(companion)), FigureScale::reveal);
    } else if (const auto atDesk = Spine::create("tpm_shuzuo", {.scale = kSize})) {
      // Reached only when create returned something, so a missing animation leaves the desk empty.
      get<Widget>(scene, "panDesk").addChild(atDesk);
    }
  }

  int activity_;
};

}  // namespace

void activity_pages::openInvitation(engine::Node& place, int activity, GoalPlace kind) {
  std::make_shared<InvitationPage>(activity, kind)->addToPage(place);
}

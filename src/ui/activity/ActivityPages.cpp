/*
 * Chooses the page of an activity and hands the place on to the function that fills it. The first
 * match wins: the id, then the view type of its row, then the type of its first item. Whatever
 * matches nothing gets the plain list of items.
 */
#include "ui/activity/ActivityPages.h"

#include "config/ActivityConfig.h"
#include "types/ActivityType.h"
#include "ui/activity/ActivityDB.h"

void activity_pages::open(engine::Node& place, int activity, GoalPlace kind) {
  const std::int64_t view = ActivityConfig.view_type(activity);
  const int content = ActivityDB::getContentType(activity);
  // These ids come first, so their view type doesn't matter.
  if (activity == E_ACT_ID::INVESTMENT) return openInvestment(place);
  if (activity == E_ACT_ID::MEALS) return openMeals(place);
  if (view == E_ACT_VIEW_TYPE::GRID_FOR_DAILY_SIGN) return openMonthlySign(place, activity);
  if (view == E_ACT_VIEW_TYPE::SERIES) return openSeries(place, activity);
  if (view == E_ACT_VIEW_TYPE::FUND) return openFund(place, activity);
  if (content == E_ACT_CONTENT_TYPE::CORNUCOPIA) return openCornucopia(place, activity);
  if (content == E_ACT_CONTENT_TYPE::CODE) return openGiftCode(place, activity, kind);
  using namespace E_ACT_CONTENT_TYPE;
  if (content == LINK || content == COPY || content == GROUP || content == SURVEY) {
    return openInvitation(place, activity, kind);
  }
  openGoals(place, activity, kind);
}

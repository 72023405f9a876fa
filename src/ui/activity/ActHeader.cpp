/*
 * Fills the header of an activity from its configuration row: picture, name, description and
 * running time. The time panel is placed last, since its place depends on the size of the picture
 * and on the width of its own text.
 */
#include "ui/activity/ActHeader.h"

#include <algorithm>

#include "GameClass.h"
#include "config/ActivityConfig.h"
#include "data/ChannelInfo.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/ActivityType.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/WidgetLooks.h"

using engine::get;
using engine::Widget;

void showActHeader(Widget& header, int activity) {
  const auto* row = ActivityConfig.find(activity);
  if (!row) return;
  fitIconSize(get<engine::ImageView>(header, "panBg/imgBg"), ActivityConfig.bg(activity), IconFit::Cover);
  // This activity's description has a gap for the account; the others are written as they stand.
  const bool namesAccount = activity == E_ACT_ID::LETTERS;
  write(header,
        {{"txtActName", row->name},
         {"txtContent", namesAccount ? engine::formatText(row->desc, g_channelInfo.weixin) : row->desc}});
  // The table's places are those on a picture of this size. On its right half the time keeps to the edge.
  constexpr engine::Size kDrawn{600, 220};
  const auto at = [row](std::size_t i) {
    return row->time_pos.size() == 2 ? static_cast<float>(row->time_pos[i]) : 0;
  };
  const engine::Size shown = get<Widget>(header, "panBg").getContentSize();
  Widget& time = get<Widget>(header, "panTime");
  // The text must be in place before its width is measured below, and the layout refreshed before
  // the height is read.
  showActTime(header, activity);
  constexpr float kMargin = 16;
  time.setContentWidth(get<engine::Text>(time, "txtTime").getContentWidth() + 2 * kMargin);
  time.refreshLayout();
  const float left = at(0) * shown.width / kDrawn.width;
  // On a picture 720 wide, a stored 400 becomes 480, past the middle at 360, so a panel 200 wide
  // goes to 520 and ends at the right edge.
  const float x = left > shown.width / 2 ? shown.width - time.getContentWidth() : left;
  // The limit keeps the panel's top from rising above the picture.
  const float y = std::min(at(1) * shown.height / kDrawn.height, shown.height - time.getContentHeight());
  // The picture takes up the top of the header, so its lower edge is added to a height measured
  // within it.
  time.setPosition({x, header.getContentHeight() - shown.height + y});
}

void showActTime(Widget& header, int activity) {
  // Changes the text alone; the panel keeps the width and place that showActHeader gave it.
  write(header, {{"panTime/txtTime", Game->actCom->getShowTime(activity, true, true)}});
}

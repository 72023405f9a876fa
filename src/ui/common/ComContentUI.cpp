/*
 * Fills a sheet with a text of several paragraphs and makes it as tall as they need, up to what
 * the display allows. openComContentUI builds the window from the text and adds it to the scene.
 */
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Links.h"
#include "util/common_util/Text.h"

namespace {

/// Rules and help: one paragraph a line, with the marks for colours (`changeString`). A tap anywhere closes
/// it.
class ComContentUI : public UIer {
 public:
  explicit ComContentUI(const std::string& desc) : UIer("ComContentUI") {
    constexpr float kMargins = 80;
    constexpr float kRoomAround = 160;
    std::shared_ptr<engine::Widget> sheet;
    std::shared_ptr<engine::ListView> list;
    std::shared_ptr<engine::Widget> model;
    loadFullCsb("ui/common/comContentUI.csb");
    bindWidgetList(*root_, {{"panMain/bg", sheet}, {"panMain/lv", list}, {"panItem", model}});
    setViewType(ViewType::partScr);

    for (const std::string& line : common_util::split_string(desc, "\n")) {
      const auto item = engine::copyOf(*model);
      auto& label = engine::get<engine::Text>(*item, "labDesc");
      // The text goes in before the height is read, because the item takes its height from the
      // filled label.
      changeString(label, line);
      item->setContentHeight(label.getContentHeight());
      item->refreshLayout();
      list->pushBackCustomItem(item);
    }
    // Read once the items are in. On a display 1280 high, items of 1500 give a list of 1120 that
    // scrolls and a sheet of 1200; items of 400 give a list of 400 that needs no scrolling and a
    // sheet of 480.
    const float height = list->getInnerSize().height;
    const float visible = std::min(height, display().size.height - kRoomAround);
    list->setContentSize({sheet->getContentWidth(), visible});
    list->setTouchEnabled(visible < height);
    sheet->setContentHeight(visible + kMargins);
  }
};

}  // namespace

static const ScreenEntry comContentUIEntry("ui.common.ComContentUI", "ComContentUI", [] {
  const std::string desc =
      "一、每日子时重置次数，未用完的不累计。\n"
      "二、胜者得#G灵石#与#P凝神丹#，败者也有一份辛苦钱，不过数目只有胜者的三成。\n"
      "三、同门不可相争。";
  common_util::openComContentUI(desc);
});

void common_util::openComContentUI(const std::string& desc) {
  std::make_shared<ComContentUI>(desc)->addToScene();
}

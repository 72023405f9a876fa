/*
 * Shows the result of one cast: the amount put in, the factor and the gain worked out from both.
 * All of it is written once in the constructor from the two numbers passed to openRewardText, and
 * nothing is redrawn afterwards.
 */
#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/Cornucopia.h"
#include "ui/activity/ActivityCom.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"

namespace {

/// What a cast into the basin has brought. Any touch closes it.
class RewardTextView : public UIer {
 public:
  RewardTextView(std::int64_t amount, std::int64_t tenThousandths) : UIer("RewardTextView", Game->actCom) {
    loadFullCsb("ui/activity/rewardBox_0.csb");
    setViewType(ViewType::partScr);
    // The factor comes in ten-thousandths, and %g drops trailing zeros: 15000 becomes 1.5 and
    // 20000 becomes 2.
    const std::string factor = engine::formatText("%g", static_cast<double>(tenThousandths) / 10000);
    engine::Widget& sum = engine::get<engine::Widget>(*root_, "panMain/panTxt");
    setContent(engine::get<engine::Widget>(sum, "txt1"), stringCfgCom.content("act_cast_this"));
    setContent(engine::get<engine::Widget>(sum, "txt2"), std::to_string(amount));
    // The gain is computed from the whole number, not from the shortened text of the factor.
    setContent(engine::get<engine::Widget>(sum, "txt4"),
               std::to_string(cornucopia::gainOf(amount, tenThousandths)));
    write(*root_, {{"panMain/txtBottom", stringCfgCom.contentfmt("act_cast_factor", factor)}});
  }
};

}  // namespace

// Opened by its name, the view has no cast to report and shows fixed figures: 388 at a factor of
// 1.5.
static const ScreenEntry rewardTextViewEntry("ui.activity.RewardTextView", "RewardTextView",
                                             [] { Game->actCom->openRewardText(388, 15000); });

void ActivityCom::openRewardText(std::int64_t amount, std::int64_t tenThousandths) {
  std::make_shared<RewardTextView>(amount, tenThousandths)->addToScene();
}

/*
 * Takes a code from the text field and redeems it by one of two ways, chosen by place_. For the
 * activities it goes to actCom with the activity's first content id; otherwise it goes through
 * platform_util, whose result decides whether the field is emptied. Pasting has two halves, asking
 * for the clipboard and reading it half a second later.
 */
#include "GameClass.h"
#include "config/ActivityConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/TextField.h"
#include "framework/Buttons.h"
#include "framework/TextInput.h"
#include "ui/activity/ActHeader.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityPages.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/MakerApi.h"
#include "util/PlatformUtil.h"

using engine::get;
using engine::Widget;

namespace {

/// Where a gift code is redeemed: those of the welfare screen by the maker's service, others by the game
/// server.
class GiftCodePage : public UIer {
 public:
  GiftCodePage(int activity, GoalPlace place)
      : UIer("GiftCodePage", Game->actCom), activity_(activity), place_(place) {
    loadCsb("ui/activity/giftCode.csb");
    showActHeader(get<Widget>(*root_, "header"), activity);
    bindWidgetList(*root_, {{"panCode/btnPaste", {this, [this] { paste(); }}},
                            {"panCode/btnExchange", {this, [this] { redeem(); }}}});
    TextInput::of(field());
  }

 private:
  engine::TextField& field() const { return get<engine::TextField>(*root_, "panCode/txtField"); }

  /// The phone takes a moment to hand the text over.
  void paste() {
    constexpr double kMoment = 0.5;
    Widget& button = get<Widget>(*root_, "panCode/btnPaste");
    // Stays off until the text has been read, so that a second tap can't start another paste
    // meanwhile.
    changeEnabled(button, false);
    platform_util::delayGetFromClipboard();
    // `button` is itself a reference, so the capture refers to the widget in the tree and not to a
    // local that ends with paste().
    const auto take = [this, &button] {
      changeEnabled(button, true);
      field().setString(platform_util::pasteFromClipboard());
    };
    doSthDelay({this, take}, kMoment);
  }

  void redeem() {
    const std::string code = field().getString();
    // An empty field stops here, before a request is sent or a button is disabled.
    if (code.empty()) return Game->tipMsg(stringCfgCom.content("zone_please_input"));
    if (place_ == GoalPlace::Activities) {
      const auto content = static_cast<int>(ActivityConfig.content(activity_).front());
      return Game->actCom->c2sExchangeGift(content, code);
    }
    Widget& button = get<Widget>(*root_, "panCode/btnExchange");
    changeEnabled(button, false);
    const auto onResult = [this, &button](const engine::Value& result) {
      changeEnabled(button, true);
      // Only the result 1 empties the field; after any other the code stays, so the player can
      // correct it and try again.
      if (result.toNumber().toInt() == 1) field().setString("");
    };
    platform_util::c2sExchangeGift(code, {this, onResult});
  }

  int activity_;
  GoalPlace place_;
};

}  // namespace

void activity_pages::openGiftCode(engine::Node& place, int activity, GoalPlace kind) {
  std::make_shared<GiftCodePage>(activity, kind)->addToPage(place);
}

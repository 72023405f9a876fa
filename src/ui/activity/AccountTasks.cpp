/*
 * Gives each kind of account task a button title and a plain function to run. The functions hand
 * over to the platform or the publisher's service and tell the player when that shows nothing, or
 * when he needs the text himself. They keep no state and don't report whether the task was done.
 */
#include "ui/activity/AccountTasks.h"

#include "GameClass.h"
#include "Settings.h"
#include "data/ChannelInfo.h"
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "types/ActivityType.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"
#include "util/SdkUtil.h"

namespace {

/// The publisher's service has no such view on every platform.
void showOrTell(std::optional<int> answer) {
  // No answer and an answer of 0 are treated alike: nothing was shown.
  if (answer.value_or(0) == 0) Game->tipMsg(stringCfgCom.content("act_no_service"));
}

void registerAge() {
  // An age above 0 is already registered, so the task then does nothing.
  if (sdk_util::getUseAge() <= 0) showOrTell(sdk_util::showRegUseAgeView());
}
void bindPhone() {
  if (!Game->loginDB->getIsPhoneBind()) showOrTell(sdk_util::showBindPhoneView());
}
void copyAccount() {
  const std::string& account = g_channelInfo.weixin;
  platform_util::setCopyToClipboard(account, false);
  Game->tipMsg(stringCfgCom.contentfmt("act_copied", account));
}
void joinGroup() {
  const std::string number = settings().text("player_group");
  platform_util::joinQQGroup(settings().text("player_group_key"), number);
  // Off a phone the number is shown, so that the player still gets it.
  if (!isPhone()) Game->tipMsg(stringCfgCom.contentfmt("act_group", number));
}
void openSurvey() {
  const std::string address = settings().text("survey_url");
  // The address is shown only if the browser didn't open.
  if (!platform_util::openBrowser(address)) Game->tipMsg(stringCfgCom.contentfmt("act_survey", address));
}

}  // namespace

AccountTask accountTaskOf(int type) {
  switch (type) {
    case E_ACT_CONTENT_TYPE::AGE:
      return {"task_goto", registerAge};
    case E_ACT_CONTENT_TYPE::PHONE:
      return {"task_goto", bindPhone};
    case E_ACT_CONTENT_TYPE::COPY:
      return {"act_copy_number", copyAccount};
    case E_ACT_CONTENT_TYPE::GROUP:
      return {"act_add_group", joinGroup};
    case E_ACT_CONTENT_TYPE::SURVEY:
      return {"act_add_voucher", openSurvey};
    default:
      // An unknown type gets the defaults of the struct, whose act does nothing, so callers can
      // run it without checking for null.
      return {};
  }
}

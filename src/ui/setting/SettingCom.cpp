/*
 * Keeps the music and sound switches and the shop offers in the local store, and opens the
 * customer service page at an address that the server sends.
 */
#include "ui/setting/SettingCom.h"

#include "GameClass.h"
#include "data/LocalDB.h"
#include "data/LoginCom.h"
#include "data/StringCfgCom.h"
#include "lib/protocol/Commands.h"
#include "util/PhoneCall.h"
#include "util/SdkUtil.h"
#include "util/common_util/Sound.h"

static const GameModule settingComModule("ui.setting.SettingCom", &GameClass::settingCom);

namespace {

constexpr const char* kMusic = "bgm_state";
constexpr const char* kEffects = "audio_state";
const std::string kRandomShop = "random_list";

// Only a stored G_OFF means off: a key never written, or an odd value such as 7, reads as on.
SwitchState read(const char* key) { return Game->localDB->getIntForKey(key, G_ON) == G_OFF ? G_OFF : G_ON; }

}  // namespace

SwitchState SettingCom::getBGMStatus() { return read(kMusic); }

void SettingCom::setBGMStatus(SwitchState state) {
  Game->localDB->setIntForKey(kMusic, state);
  common_util::setMusicVolume(state == G_ON ? 1 : 0);
}

SwitchState SettingCom::getAudioStatus() { return read(kEffects); }

void SettingCom::setAudioStatus(SwitchState state) { Game->localDB->setIntForKey(kEffects, state); }

void SettingCom::setRandomShopIdList(const std::vector<std::int64_t>& items, int shop) {
  std::string ids;
  for (const std::int64_t item : items) ids += std::to_string(item);
  // Each shop has a key of its own: shop 2 is kept under random_list2. getRandomShowIdList has to
  // build the key in the same way to find it.
  Game->localDB->setStringForKey(kRandomShop + std::to_string(shop), ids);
}

std::string SettingCom::getRandomShowIdList(int shop) {
  return Game->localDB->getStringForKey(kRandomShop + std::to_string(shop));
}

void SettingCom::openCustomerService() {
  const auto open = [](const engine::Value& reply) {
    const std::string& address = reply["url"].toText();
    // A reply without an address opens no page and shows no tip.
    if (address.empty()) return;
    sdk_util::showGMView(address);
    if (!isPhone()) Game->tipMsg(stringCfgCom.content("zhichi_pingtai"));
  };
  request(Cmd::customer_service_url, {Game->loginCom->getCurSvrName()}, opening(open));
}

/*
 * Turns a server's state into a word, a colour and an icon and writes them, with the server's
 * name, into a layout entry. Login screen and picker share it, so that a state looks the same in
 * both.
 */
#include "ui/login/ServerLook.h"

#include <map>
#include <optional>
#include <string>

#include "data/ServerListConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "types/SvrState.h"
#include "ui/common/WidgetEffects.h"

namespace {

struct StateLook {
  const char* text;
  std::optional<engine::Color> color = {};  // the layout's own
  const char* icon = nullptr;               // the layout's own
};

const StateLook& lookOf(int state) {
  // Both this table and kOther are static because the function returns a reference into them,
  // which must outlive the call.
  static const std::map<int, StateLook> kLooks = {
      {SvrState::SVR_HOT, {"svr_status_full", {{252, 40, 40}}, "gameres/login/icon_dl3.png"}},
      {SvrState::SVR_MAINTAIN, {"svr_status_Maintenan", {{191, 185, 185}}, "gameres/login/icon_dl1.png"}},
      {SvrState::SVR_WAITOPEN, {"svr_status_waitForOpen"}},
      {SvrState::SVR_NEW, {"svr_status_new", {{67, 230, 29}}, "gameres/login/icon_dl2.png"}},
      {SvrState::SVR_OVERLOAD, {"svr_status_overload", {{252, 40, 40}}, "gameres/login/icon_dl4.png"}},
      {SvrState::SVR_TUIJIAN, {"svr_status_good", {{67, 230, 29}}, "gameres/login/icon_dl2.png"}},
  };
  // A state that isn't in the table borrows the word of SVR_HOT, but neither its red nor its icon.
  static const StateLook kOther{"svr_status_full"};
  const auto look = kLooks.find(state);
  return look == kLooks.end() ? kOther : look->second;
}

}  // namespace

// The state comes apart from the server so that a caller can show another one, as ServerPicker
// does for the recommended server.
void showServer(engine::Node& entry, const GameServer& server, int state, const char* stateText) {
  const StateLook& look = lookOf(state);
  engine::get<engine::Text>(entry, "txtName").setString(server.desc);
  auto& word = engine::get<engine::Text>(entry, stateText);
  word.setString(stringCfgCom.content(look.text));
  setTextColor(word, look.color);
  if (look.icon) engine::get<engine::ImageView>(entry, "icon").loadTexture(look.icon);
}

/*
 * Lets the player send one of three sizes of bouquet to a friend. The constructor wires the
 * buttons, the boxes and the text field, and the choices made there end up in uid_, name_ and
 * count_. show() writes these members to the screen, so whatever changes one of them calls it
 * afterwards. send() turns them into a price and a request, which goes out through FriendCom. The
 * select button opens the friends' screen, and the chosen friend comes back through notify().
 */
#include <array>
#include <string>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/TextField.h"
#include "framework/RadioDecorator.h"
#include "framework/TextInput.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/Tools.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/tool/ToolDB.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

constexpr int kFlower = 10034;
constexpr std::array kBouquets{9, 99, 999};

/// Sends flowers to a friend, with a few words. The boxes' tags count the bouquets.
class DeliverFlowersUI : public UIer {
 public:
  DeliverFlowersUI(std::int64_t uid, std::string name)
      : UIer("DeliverFlowersUI", Game->friendCom), uid_(uid), name_(std::move(name)) {
    loadFullCsb("ui/friend/deliverFlowersUI.csb");
    setViewType(ViewType::partScr);
    bindWidgetList(*root_, {
                               {"panMain/btnSelect",
                                {this, [] { Game->friendCom->openFriendUI(FriendCom::MANAGE, true); }}},
                               {"panMain/btnOk", {this, [this] { send(); }}},
                           });
    TextInput::of(get<engine::TextField>(*root_, "panMain/tf"));
    RadioDecorator::decorate(get<Widget>(*root_, "panMain/panCount"),
                             {.callback = {this,
                                           [this](engine::CheckBox& chosen, bool) {
                                             // Tags run from 1 and the array from 0: tag 2 reads
                                             // kBouquets[1], so 99 flowers. The layout must keep
                                             // its tags within 1 to 3, as nothing checks the
                                             // index.
                                             count_ =
                                                 kBouquets[static_cast<std::size_t>(chosen.getTag() - 1)];
                                             show();
                                           }}})
        .setRadioSelected(1, false);
    // The number of flowers held is part of the texts, so it is written again when the player's
    // items change.
    redrawOn({{{Cmd::update_tool}, [this] { show(); }}});
  }

  // Id and name are replaced together, so that the name on the screen is that of the player who
  // gets the flowers.
  void notify(const Value& command, const Value& data) override {
    UIer::notify(command, data);
    if (command != Value("deliver_flower_select")) return;
    uid_ = data["player_id"].toInt();
    name_ = data["name"].toText();
    show();
  }

 private:
  void show() {
    write(*root_, {{"panMain/txtName", name_},
                   {"panMain/txtHeld",
                    stringCfgCom.contentfmt("friend_flowers_held", Game->toolDB->getToolNum(kFlower))},
                   {"panMain/txtCount", std::to_string(count_)}});
  }

  // The words are copied when the button is pressed, while count_ and uid_ are read when deliver
  // runs. The price is one item per flower: 99 flowers cost 99 of kFlower.
  void send() {
    const std::string words = get<engine::TextField>(*root_, "panMain/tf").getString();
    const auto deliver = [this, words] {
      Game->friendCom->reqToDeliverFlowers(words, count_, uid_);
      // Comes after the request, which still reads members of this screen. The reply isn't awaited
      // here; FriendCom's entry for send_flower deals with it.
      destroy();
    };
    Game->checkEnoughAndTips({tools(kFlower, count_)}, {this, deliver});
  }

  std::int64_t uid_;
  std::string name_;
  // Starts at 9, the bouquet of tag 1, which the constructor selects too. The two have to agree,
  // or the text and the chosen box would differ.
  int count_ = kBouquets.front();
};

}  // namespace

// Takes the first friend whom the player has added; without one, no screen opens.
static const ScreenEntry deliverFlowersUIEntry("ui.friend.DeliverFlowersUI", "DeliverFlowersUI", [] {
  const auto friends = Game->friendDB->getMyFriendList();
  if (!friends.empty()) {
    Game->friendCom->openDeliverFlowersUI(friends.front().player_id, friends.front().name);
  }
});

void FriendCom::openDeliverFlowersUI(std::int64_t uid, const std::string& name) {
  std::make_shared<DeliverFlowersUI>(uid, name)->addToScene();
}

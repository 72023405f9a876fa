/*
 * Keeps a list of letters for each player and serves the requests to list, read, take gifts,
 * delete, lock and send. A new player begins with a fixed set of letters, and a neighbour greets
 * him half a minute after he has a name. That greeting is planned on the agenda from a time stored
 * with the player, so it can be planned again when the server starts. Letters are addressed by id,
 * except where a request covers many at once.
 */
#include <algorithm>
#include <ranges>
#include <utility>
#include <vector>

#include "lib/protocol/Commands.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/Protocol.h"
#include "server/Feature.h"
#include "server/Letters.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/ContentType.h"

using engine::Value;

namespace server {
namespace {

constexpr double kMailHour = 3600;

/// What waits for a newcomer, from the oldest to the newest.
std::vector<Letter> welcomeLetters() {
  using E_ROLE_ATTR_TYPE::ASSETS;
  using E_ROLE_ATTR_TYPE::TOOL;
  return {
      {.type = E_MAIL_TYPE::SLGREPORT,
       .title = "隔壁山头打起来了",
       .sender = "斥候",
       .params = {param(E_CONTENT_TYPE::SLG_BAT_ID, {std::to_string(Reports::kTale), "【邻山战报】"})}},
      {.title = "菜园收成账目",
       .sender = "土地公",
       .content = "今年菜园收萝卜三百根，其中二百九十根已被榴仔试吃。剩下的，请小主人过目。"},
      {.title = "水府书阁催还",
       .sender = "龟丞相",
       .content = "青崖所借《如何早起》一书，已逾期三百年。老臣查过旧档，此书向来没有人按时还过。"},
      {.title = "论剑大会将启",
       .sender = "斗法台",
       .content = "下月初七，台上论剑。请自备兵刃；兵刃太重者，请自备抬兵刃的人。"},
      {.title = "后塘采莲酬谢",
       .sender = "花婆",
       .content = "[1]的新主人：后塘采莲，多亏榴仔没来帮忙。薄礼若干，请收下。莲蓬已经剥好，手快有，手慢无。",
       .gifts = {{TOOL, 10062, 12}, {ASSETS, E_CURRENCY_ATTR::SILVER, 30000}},
       .params = {param(E_CONTENT_TYPE::STRING, {"青崖"})}},
      {.title = "安家礼",
       .sender = "引路人",
       .content = "你初来山中，想必锅碗瓢盆都缺，先拿这些对付着用。"
                  "\n缺人说话时，院里那棵老石榴树很会听。",
       .gifts = {{TOOL, 10010, 2}, {TOOL, 10036, 5}, {TOOL, 10118, 1}, {ASSETS, E_CURRENCY_ATTR::GOLD, 188}}},
  };
}

struct Welcome {
  // The stored time is what allows onStart to put the greeting back on the agenda.
  double greeting = 0;  // when a neighbour will greet him; 0 once that has happened
};
KEPT(Welcome, greeting)

/// Keeps everybody's letters.
class Mail : public Feature {
 public:
  explicit Mail(GameServer& server) : Feature(server) {
    commands<Mail>({
        {Cmd::mail_list, &Mail::list},
        {Cmd::mail_attach, &Mail::takeGifts},
        {Cmd::mail_read, &Mail::read},
        {Cmd::mail_delete, &Mail::remove},
        {Cmd::mail_send, &Mail::send},
        {Cmd::mail_lock, &Mail::lock},
    });
  }

  void begin(Player& player) override {
    // Makes the letters look as if they had come one by one: six letters get ages from six hours
    // down to one, in the order of the list.
    double age = 6 * kMailHour;
    for (const Letter& letter : welcomeLetters()) {
      keepLetter(player, letter, server_.now() - age);
      age -= kMailHour;
    }
    // A newcomer has yet to choose his name, so his greeting waits for create_role in onDone.
    if (!player.isNewcomer) planGreeting(player);
  }

  /// Nobody is greeted before he has a name.
  void onDone(Player& player, int command, const Value&, const Value&) override {
    if (command == Cmd::create_role) planGreeting(player);
  }

  void onStart() override {
    for (const auto& [account, player] : server_.players()) awaitGreeting(*player);
  }

 private:
  void planGreeting(Player& newcomer) {
    // Half a minute from now, in seconds.
    newcomer.of<Welcome>().greeting = server_.now() + 30;
    awaitGreeting(newcomer);
  }
  void awaitGreeting(Player& newcomer) {
    const double time = newcomer.of<Welcome>().greeting;
    // The time has to be stored before this runs, as a player without one is passed over.
    if (time > 0) server_.world.agenda.at(time, {this, [this, &newcomer] { greet(newcomer); }});
  }
  void greet(Player& newcomer) {
    // Clearing the time as it is read makes the greeting happen once, even if it was planned
    // twice. It is cleared also when there is no neighbour to send it.
    if (std::exchange(newcomer.of<Welcome>().greeting, 0) == 0 || server_.neighbours.empty()) return;
    const Player& neighbour = *server_.neighbours.front();
    deliver(newcomer,
            {.type = E_MAIL_TYPE::USERMAIL,
             .title = "隔壁山头的问候",
             .sender = neighbour.name,
             .content = "听说青崖来了新主人，特来问声好。改日带酒来，杯子你出。",
             .senderId = neighbour.id},
            server_.now());
  }

  // The pointer leads into the player's vector, so it must not be kept across anything that adds
  // or erases letters.
  static Letter* find(Player& owner, const Value& id) {
    std::vector<Letter>& letters = owner.of<Letters>().all;
    const auto found = std::ranges::find(letters, id.toInt(), &Letter::id);
    return found == letters.end() ? nullptr : &*found;
  }

  /// The newest ones, where he keeps more than fit into a frame.
  Value list(Player& player, const Value&) {
    constexpr std::size_t kLead = 16;  // what the list itself takes
    std::size_t room = Frame::kMaxPayload - kLead;
    Value::List mails;
    // Goes from the back, so that the oldest letters are the ones left out when room runs short.
    for (const Letter& letter : player.of<Letters>().all | std::views::reverse) {
      const Value mail = describe(letter);
      // Each letter is encoded in a list of its own to learn its size in the frame.
      const Value alone = Value::record({{"mail_list", Value::list({mail})}});
      const std::size_t size = protocol.encode(protocol.messageOf(Cmd::mail_list), alone).size();
      // Stops at the first letter that does not fit instead of trying older, shorter ones, so the
      // list has no gaps. With 700 bytes of room, a letter of 300 leaves 400, and one of 500 ends
      // the list.
      if (size > room) break;
      room -= size;
      mails.push_back(mail);
    }
    // Collected from newest to oldest, the letters go out in the order in which they are stored.
    std::ranges::reverse(mails);
    return Value::record({{"mail_list", mails}});
  }

  /// Those of one letter, or with id 0 of all.
  Value takeGifts(Player& player, const Value& request) {
    std::vector<Triple> gifts;
    for (Letter& letter : player.of<Letters>().all) {
      const bool isMeant = request["id"].toInt() == 0 || request["id"].toInt() == letter.id;
      if (!isMeant || !letter.isWaiting()) continue;
      gifts.insert(gifts.end(), letter.gifts.begin(), letter.gifts.end());
      // Taking gifts also counts as reading. All letters are marked before the one grant below,
      // which pays for them together.
      letter.isTaken = true;
      letter.isRead = true;
    }
    // Covers an unknown id as well as letters with nothing left to take.
    if (gifts.empty()) return code(kFailed);
    player.grant(gifts, E_SOURCE::EXTRACT_MAIL);
    return code(0);
  }

  Value read(Player& player, const Value& request) {
    Letter* letter = find(player, request["id"]);
    if (!letter) return code(kFailed);
    letter->isRead = true;
    // The gifts are only shown here; takeGifts is what pays them.
    return Value::record({{"code", 0},
                          {"content", letter->content},
                          {"attach", listGains(letter->gifts)},
                          {"param", letter->params}});
  }

  Value remove(Player& player, const Value& request) {
    // Holds a letter's id or a letter type, depending on the mode.
    const std::int64_t which = request["which"].toInt();
    const bool isOne = request["mode"].toInt() == E_MAIL_DEL_TYPE::DEL_ONE_MAIL;
    const auto isMeant = [&](const Letter& letter) {
      // Deleting by type spares letters that are locked or still have something waiting. A single
      // letter named by its id goes in either case.
      return isOne ? letter.id == which : letter.type == which && !letter.isLocked && !letter.isWaiting();
    };
    return code(std::erase_if(player.of<Letters>().all, isMeant) > 0 ? 0 : kFailed);
  }

  Value send(Player& player, const Value& request) {
    // All receivers are looked up before anything is delivered, so one unknown id means that
    // nobody gets the letter.
    std::vector<Player*> receivers;
    std::string names;
    for (const Value& id : request["receivers"].items()) {
      Player* receiver = server_.findPlayer(id.toInt());
      if (!receiver) return code(kFailed);
      // Somebody named twice gets one letter and appears once in the list of names.
      if (std::ranges::count(receivers, receiver) > 0) continue;
      receivers.push_back(receiver);
      names += (names.empty() ? "" : "、") + receiver->name;
    }
    const std::string& title = request["title"].toText();
    Letter letter{.type = E_MAIL_TYPE::USERMAIL,
                  .title = title.empty() ? "无题" : title,
                  .sender = player.name,
                  .content = request["content"].toText(),
                  .senderId = player.id};
    for (Player* receiver : receivers) deliver(*receiver, letter, server_.now());

    // The same letter becomes the sender's own copy. It names the receivers where theirs names
    // him, and it is already read. This must follow the deliveries, which need the original type
    // and sender.
    letter.type = E_MAIL_TYPE::MYSENDMAIL;
    letter.sender = names;
    letter.isRead = true;
    // Nothing uses the letter after this, so it can be moved.
    keepLetter(player, std::move(letter), server_.now());
    return code(0);
  }

  Value lock(Player& player, const Value& request) {
    Letter* letter = find(player, request["id"]);
    if (!letter) return code(kFailed);
    // Any value other than 1 unlocks.
    letter->isLocked = request["lock"].toInt() == 1;
    return code(0);
  }
};

const FeatureEntry<Mail> mailEntry;

}  // namespace
}  // namespace server

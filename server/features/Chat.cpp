/*
 * Carries what players, neighbours and the world say, and keeps the latest of it. Words on a
 * channel pass through `say`, which numbers them and files them by channel and league in the
 * `ChatBook`; letters between two friends pass through `write`, which files them with both. The
 * commands build a message and hand it to `sayToAll` or `writeTo`, and the listing commands read
 * back from the same places. Neighbours answer letters and chatter by timer: answers that are owed
 * are stored and planned again at the start, while the chatter just begins anew.
 */
#include <algorithm>
#include <span>
#include <utility>

#include "config/LanguageConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Daily.h"
#include "server/Errands.h"
#include "server/Feature.h"
#include "server/Letters.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Talismans.h"
#include "server/World.h"
#include "types/ChatType.h"
#include "types/ContentType.h"

using engine::Value;
using namespace E_CHAT_CHANNEL;

namespace server {
namespace {

// Result codes.
constexpr int kChatNoFriend = 12000001;
constexpr int kNoLeague = 12000002;
// For channels on which a player cannot speak.
constexpr int kOnlyHeard = 12000003;
constexpr int kNoWish = 12006001;

constexpr std::size_t kMostMessages = 50;  // of each channel, and between two players

Value text(const char* content) { return Value::record({{"content", content}}); }

/// What has been said for many to hear.
struct ChatBook {
  std::map<std::pair<int, int>, Value::List> said;  // by channel and league
  // One counter for all channels and leagues, so within each list the ids rise but leave gaps.
  std::int64_t lastId = 0;
};
KEPT(ChatBook, said, lastId)

struct Greeting {
  Daily<bool> hasHeard;
};
KEPT(Greeting, hasHeard)

/// A neighbour still has to answer a player.
struct OpenLetter {
  // Ids and not pointers, as the entry is stored and outlives a run of the server.
  int neighbour = 0;
  int player = 0;
  // When the answer is due.
  double time = 0;

  bool operator==(const OpenLetter&) const = default;
};
KEPT(OpenLetter, neighbour, player, time)
struct OpenLetters {
  std::vector<OpenLetter> all;
};
KEPT(OpenLetters, all)

/// What players, and the world itself, say to each other.
class Chat : public Feature {
 public:
  explicit Chat(GameServer& server) : Feature(server) {
    commands<Chat>({
        {Cmd::chat, &Chat::send},
        {Cmd::chat_list, &Chat::list},
        {Cmd::share_record, &Chat::shareBattle},
        {Cmd::chat_missed, &Chat::listMissed},
        {Cmd::share_talisman, &Chat::shareTalisman},
        {Cmd::share_wish, &Chat::shareWish},
        {Cmd::share_report, &Chat::shareReport},
        {Cmd::share_bookmark, &Chat::shareTile},
    });
  }

  void onStart() override {
    // Only a world in which nothing was ever said gets the opening talk; otherwise it would be
    // repeated at each start.
    if (book().said.empty()) beginTalk();
    // Takes up the answers that neighbours still owed when the server stopped.
    planErrands<OpenLetters>(server_, {this, [this](const OpenLetter& letter) { answer(letter); }});
    chatLater();
  }

  /// The world greets whoever comes, once a day.
  void enter(Player& player) override {
    // Asks and marks in one step, so coming back on the same day brings no second greeting.
    if (std::exchange(player.of<Greeting>().hasHeard.on(server_.today()), true)) return;
    Value notice = text("山中岁月长，诸位道友自便；戌时掌灯，莫忘归家。");
    // Takes a number from the common counter but is not filed in the book: it goes to this player
    // alone, and no listing brings it back.
    notice.set("msg_type", E_MSG_TYPE::SYS).set("id", ++book().lastId);
    notice.set("time", static_cast<std::int64_t>(server_.now()));
    player.push(Cmd::chat, batch(NOTICE, 0, {notice}));
  }

  void onSay(const Value& message) override { server_.tellAll(Cmd::chat, sayAsWorld(message)); }

  /// Some neighbours have been waiting for him.
  void begin(Player& player) override {
    constexpr const char* kLetters[] = {"竹楼新添了一扇窗，得空来坐坐。", "茶还温着，你什么时候来？[003]",
                                        "前面那片林子有鹿，别吓着它。"};
    // One letter from each neighbour, and fewer if there are not enough of them. They are dated
    // 20, 40 and 60 minutes back.
    for (std::size_t i = 0; i < std::min(server_.neighbours.size(), std::size(kLetters)); ++i) {
      const double minutes = 20.0 * static_cast<double>(i + 1);
      // Nothing is pushed: the letters wait in his ties, unread, since `write` moves the reading
      // mark of the writer only.
      write(*server_.neighbours[i], player, text(kLetters[i]), server_.now() - minutes * 60);
    }
  }

 private:
  using Messages = Value::List;

  ChatBook& book() const { return server_.of<ChatBook>(); }

  static Value signedBy(const Player& player, const Value& message) {
    Value whole = player.describe();
    // The message goes on top of the speaker's description and wins where both have a field of the
    // same name.
    for (const auto& [field, value] : message.fields()) whole.set(field, value);
    return whole;
  }

  static Value batch(int channel, std::int64_t object, Messages messages) {
    return Value::record({{"channel", channel}, {"object_id", object}, {"content", std::move(messages)}});
  }

  // --- speaking ---

  /// Answers the news that it makes.
  Value say(int channel, int league, Value message, double time) {
    // The number has to be set before the message is filed, so that the book and the listeners get
    // the same one.
    message.set("id", ++book().lastId).set("time", static_cast<std::int64_t>(time));
    Messages& said = book().said[{channel, league}];
    said.push_back(message);
    // Each list is cut on its own, so a busy channel does not push out what another has kept.
    forgetOldest(said, kMostMessages);
    return batch(channel, league, {message});
  }

  // Read from the newest letter and not from the count, because old ones are dropped: after 60
  // letters 50 are left, and the next is still number 61.
  static std::int64_t lastIdOf(const Tie& tie) {
    return tie.messages.empty() ? 0 : tie.messages.back()["id"].toInt();
  }
  Value sayAsWorld(Value message) {
    message.set("msg_type", E_MSG_TYPE::SYS);
    return say(CN_SYSTEM, 0, std::move(message), server_.now());
  }

  /// Both keep the same letters, which count from 1.
  static Value write(Player& player, Player& other, const Value& message, double time) {
    Tie& tie = player.ties[other.id];
    // Who writes is taken to have read what came before. The other's mark stays, so the letter is
    // new to him.
    tie.read = lastIdOf(tie) + 1;
    Value letter = signedBy(player, message);
    letter.set("id", tie.read).set("time", static_cast<std::int64_t>(time));
    for (Messages* messages : {&tie.messages, &other.ties[player.id].messages}) {
      messages->push_back(letter);
      forgetOldest(*messages, kMostMessages);
    }
    return letter;
  }

  /// Tells it to everybody else who hears the channel, and answers what the speaker himself is told.
  Value sayToAll(Player& player, int channel, const Value& message) {
    if (channel != CN_WORLD && channel != CN_LEAGUE) return code(kOnlyHeard);
    if (channel == CN_LEAGUE && player.league == 0) return code(kNoLeague);
    // The world's words are filed under league 0, whatever league the speaker is in.
    const int league = channel == CN_LEAGUE ? player.league : 0;
    const Value news = say(channel, league, signedBy(player, message), server_.now());
    for (const auto& [account, other] : server_.players()) {
      const bool hears = channel == CN_WORLD || other->league == league;
      if (hears && other.get() != &player) other->push(Cmd::chat, news);
    }
    return news;
  }

  Value writeTo(Player& player, std::int64_t id, const Value& message) {
    Player* other = server_.findPlayer(id);
    // Both must hold the other as a friend; one side alone is refused.
    const bool areFriends = other && player.ties[other->id].isFriend && other->ties[player.id].isFriend;
    if (!areFriends) return code(kChatNoFriend);
    const Value letter = write(player, *other, message, server_.now());
    // Each side is told the other's id as `object_id`: the receiver gets the writer's, and the
    // answer below carries the receiver's.
    other->push(Cmd::chat, batch(CN_FRIEND, player.id, {letter}));
    // A neighbour with a session can answer for himself.
    if (server_.isNeighbour(*other) && !other->session) answerLater(*other, player);
    return batch(CN_FRIEND, other->id, {letter});
  }

  // --- what neighbours say of themselves: never more than a person would read ---

  static const char* choose(std::span<const char* const> lines) {
    // Both ends of the range can be drawn, hence the minus one; `lines` must not be empty.
    return lines[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(lines) - 1))];
  }

  /// One who is written to takes his time, and answers once however much has come meanwhile.
  void answerLater(const Player& neighbour, const Player& player) {
    constexpr double kPause = 8;
    // Written to at second 0 and again at 5, a neighbour answers once, at 8.
    const bool isWaiting = std::ranges::any_of(server_.of<OpenLetters>().all, [&](const OpenLetter& letter) {
      return letter.neighbour == neighbour.id && letter.player == player.id;
    });
    if (isWaiting) return;
    addErrand<OpenLetters>(server_, {neighbour.id, player.id, server_.now() + kPause},
                           {this, [this](const OpenLetter& letter) { answer(letter); }});
  }
  void answer(const OpenLetter& open) {
    static constexpr const char* kAnswers[] = {
        "刚看到。茶凉了，我再去烧一壶。", "好，等我把这炉丹看完。[001]", "你也早些歇着，别总熬夜看星星。",
        "有空来坐坐，门没锁。[003]", "这话有理，我记下了。"};
    // Both are looked up afresh, since the errand may come from before a restart; if either is
    // gone, the answer is dropped.
    Player* neighbour = server_.findPlayer(open.neighbour);
    Player* player = server_.findPlayer(open.player);
    if (!neighbour || !player) return;
    const Value letter = write(*neighbour, *player, text(choose(kAnswers)), server_.now());
    player->push(Cmd::chat, batch(CN_FRIEND, neighbour->id, {letter}));
  }

  /// Every few minutes somebody says something, as long as there is anybody to hear it.
  void chatLater() {
    static constexpr const char* kLines[] = {
        "后山的雾散了，要采药的快去。",     "谁家的鹤又落在我屋顶上了？[005]",
        "今日上古妖塔开得早，来两个人。",   "新酿的梅子酒，三坛，先到先得。",
        "有人见着我的罗盘吗？它自己走了。", "夜里巡山的，记得带灯。[002]"};
    constexpr double kPause = 240;
    const auto say = [this] {
      // The next round is set before anything else, heard or not. Were it set only after speaking,
      // the chatter would end the first time nobody was there.
      chatLater();
      const auto isHeard = std::ranges::any_of(
          server_.players(), [](const auto& entry) { return static_cast<bool>(entry.second->session); });
      // Without neighbours there would be nobody to draw from.
      if (isHeard && !server_.neighbours.empty()) {
        const auto who = engine::randomSource().whole(0, std::ssize(server_.neighbours) - 1);
        sayToAll(*server_.neighbours[static_cast<std::size_t>(who)], CN_WORLD, text(choose(kLines)));
      }
    };
    server_.world.agenda.after(kPause, {this, say});
  }

  /// Of the links in a player's message only those of his voice count: the others come with what he shares.
  static Value voiceOf(const Value& links) {
    // Of two links of the same type the later counts; a missing one leaves its text empty.
    std::string seconds;
    std::string address;
    for (const Value& link : links.items()) {
      if (link["type"] == E_CONTENT_TYPE::VOICE) seconds = link["value"][0].toNumber().print();
      if (link["type"] == E_CONTENT_TYPE::VOICE_URL) address = link["value"][0].toText();
    }
    return Value::record({{"msg_type", E_MSG_TYPE::VOICE},
                          {"param", Value::list({param(E_CONTENT_TYPE::VOICE, {seconds}),
                                                 param(E_CONTENT_TYPE::VOICE_URL, {address})})}});
  }

  Value send(Player& player, const Value& request) {
    const int channel = request["channel"].toInt<int>();
    // Whatever type the client names, it becomes VOICE or PERSONAL, so a player cannot send words
    // of the type SYS this way.
    const Value message =
        request["msg_type"] == E_MSG_TYPE::VOICE
            ? voiceOf(request["param"])
            : Value::record({{"msg_type", E_MSG_TYPE::PERSONAL}, {"content", request["content"].toText()}});
    return channel == CN_FRIEND ? writeTo(player, request["object_id"].toInt(), message)
                                : sayToAll(player, channel, message);
  }

  /// What the client only hears a result of comes to the speaker as news as well.
  Value share(Player& player, const Value& request, const Value& message) {
    const Value news = sayToAll(player, request["channel"].toInt<int>(), message);
    // A batch has no `code`, so finding one means that `sayToAll` refused. Sharing therefore works
    // on the channels of the world and the league, not in letters.
    if (news.has("code")) return news;
    player.push(Cmd::chat, news);
    return code(0);
  }

  Value shareBattle(Player& player, const Value& request) {
    const Value battle = param(E_CONTENT_TYPE::BATTLE_REVIEW_ID, {request["battle_id"].toInt(), "观战"});
    return share(
        player, request,
        Value::record({{"content", "这一场打得痛快，诸位来看：[1]"}, {"param", Value::list({battle})}}));
  }

  Value shareTalisman(Player& player, const Value& request) {
    const auto& owned = player.of<Talismans>().owned;
    // Searched among his own, so nobody can show a talisman that he does not have.
    const auto found = owned.find(request["id"].toInt());
    if (found == owned.end()) return code(kFailed);
    const Talisman& talisman = found->second;
    // The figures are copied into the message; later upgrades do not change what was shown.
    const Value what = param(E_CONTENT_TYPE::TALISMAN, {talisman.tid, talisman.level, talisman.star});
    return share(
        player, request,
        Value::record({{"content", "这件[1]跟了我许久，诸位也来瞧瞧。"}, {"param", Value::list({what})}}));
  }

  Value shareWish(Player& player, const Value& request) {
    // The wish of today only: yesterday's counts as none.
    const int shard = player.wish.on(server_.today()).shard;
    if (shard == 0) return code(kNoWish);
    // The numbers in the text follow the order of `param`: the shard is `[1]`, the link for giving
    // is `[2]`.
    const Value what = param(E_CONTENT_TYPE::TOOL, {shard});
    // Carries the id of the one who wishes, so that the link itself tells whom the gift is for.
    const Value link = param(E_CONTENT_TYPE::FRIEND_CHIP_WISH, {"赠送", player.id, shard});
    return share(
        player, request,
        Value::record({{"content", "正缺[1]，哪位道友匀我一枚？[2]"}, {"param", Value::list({what, link})}}));
  }

  /// A letter names the report, and so does the message.
  Value shareReport(Player& player, const Value& request) {
    const auto& letters = player.of<Letters>().all;
    const auto found = std::ranges::find(letters, request["mail"].toInt(), &Letter::id);
    // Other kinds of letters cannot be shared, even by their owner.
    if (found == letters.end() || found->type != E_MAIL_TYPE::SLGREPORT) return code(kFailed);
    return share(player, request,
                 Value::record({{"content", "山海急报，诸位过目：[1]"}, {"param", found->params}}));
  }

  Value shareTile(Player& player, const Value& request) {
    const Value where = param(E_CONTENT_TYPE::SLG_POS, {request["pos"].toInt()});
    return share(player, request,
                 Value::record({{"content", "此处值得走一趟：[1]"}, {"param", Value::list({where})}}));
  }

  // --- listening ---

  Value list(Player& player, const Value& request) {
    const int channel = request["channel"].toInt<int>();
    const std::int64_t object = request["object_id"].toInt();
    // Listing letters also marks them as read; listing a channel changes no mark.
    const Messages& all = channel == CN_FRIEND ? readLetters(player, object) : heardBy(player, channel);
    // Keeps the start of the range inside the list: asking for 20 of 8 gives 8, and a negative
    // number gives none. The newest are taken, oldest of them first.
    const auto count =
        std::clamp<std::int64_t>(request["num"].toInt(), 0, static_cast<std::int64_t>(all.size()));
    return batch(channel, object, {all.end() - count, all.end()});
  }

  Value listMissed(Player& player, const Value& request) {
    const int channel = request["channel"].toInt<int>();
    Messages missed;
    for (const Value& message : heardBy(player, channel)) {
      // The client names the last id that it knows: with 41, out of 40, 43 and 47 it gets the last
      // two. Gaps do no harm, as ids only need to rise.
      if (message["id"].toInt() > request["id"].toInt()) missed.push_back(message);
    }
    return batch(channel, channel == CN_LEAGUE ? player.league : 0, missed);
  }

  const Messages& heardBy(const Player& player, int channel) {
    const int league = channel == CN_LEAGUE ? player.league : 0;
    // Who has no league hears nothing, and no list is made for league 0.
    return channel == CN_LEAGUE && league == 0 ? kSilence : book().said[{channel, league}];
  }

  static const Messages& readLetters(Player& player, std::int64_t other) {
    // Uses `find`, so that asking about a stranger leaves no tie behind.
    const auto found = player.ties.find(static_cast<int>(other));
    if (found == player.ties.end()) return kSilence;
    Tie& tie = found->second;
    // The mark jumps to the newest letter even if the client asked for fewer.
    tie.read = lastIdOf(tie);
    return tie.messages;
  }

  // --- what was said before the first player came ---

  void beginTalk() {
    struct Line {
      // An index into the server's neighbours. The highest used below is 31, so there must be at
      // least 32 of them.
      std::size_t speaker;
      const char* words;
    };
    constexpr Line kTalk[] = {
        {11, "谁看见我的饭碗了？青花的，缺一个口。"},
        {5, "缺口那只？我拿去喂兔子了[012]"},
        {6, "三更天，小心火烛，也小心兔子。"},
        {12, "妖塔第十七层怎么过？站三个人全躺了。"},
        {13, "先手不够，换个跑得快的打头阵。"},
        {25, "山脚下拾到一页书，上头写着“讹兽”，失主请来认领。"},
        {27, "讹兽说不是他的。"},
        {25, "那就是他的。[005]"},
        {31, "新来的，问一句：树会动正常吗？"},
        {1, "正常。它要是跟你打招呼，记得回礼。[001]"},
        {7, "今夜月色好，湖心亭留了一壶酒，先到先得。"},
        {3, "马上到。[008]"},
    };
    constexpr Line kLeagueTalk[] = {
        {0, "今晚开宴，记得来添柴。"},     {3, "后山的灵田该浇水了，轮到谁？"},
        {7, "供奉我先放下了，诸位随意。"}, {4, "到，带了新茶。[002]"},
        {10, "轮到我，刚浇完。"},          {8, "那我随两坛青梅酒。"},
    };
    constexpr double kPause = 4 * 60;
    // Twelve lines at 240 seconds make 2880, and the pause is added before each line: the first is
    // dated 44 minutes back, the last now.
    double time = server_.now() - kPause * static_cast<double>(std::size(kTalk));
    for (const Line& line : kTalk) {
      say(CN_WORLD, 0, signedBy(*server_.neighbours[line.speaker], text(line.words)), time += kPause);
    }
    // One pause more than there are lines, so this talk runs from 24 minutes back to 4 minutes
    // back.
    time = server_.now() - kPause * static_cast<double>(std::size(kLeagueTalk) + 1);
    for (const Line& line : kLeagueTalk) {
      const Player& speaker = *server_.neighbours[line.speaker];
      // Filed under each speaker's own league. `say` files without pushing, which is enough before
      // players are there.
      say(CN_LEAGUE, speaker.league, signedBy(speaker, text(line.words)), time += kPause);
    }
    // The second number picks the sentence in `LanguageConfig`; the link fills its second gap,
    // after the name.
    tellDeed(12, 11, param(E_CONTENT_TYPE::STRING, {"上古妖塔六十"}));
    tellDeed(2, 8, param(E_CONTENT_TYPE::ATTENDANT_RARITY, {2203}));
    tellDeed(7, 8, param(E_CONTENT_TYPE::ATTENDANT_RARITY, {2502}));
  }

  /// The world praises a neighbour in the words of `LanguageConfig`.
  void tellDeed(std::size_t who, int words, const Value& what) {
    const Value name = nameOf(*server_.neighbours[who]);
    sayAsWorld(
        Value::record({{"content", LanguageConfig.content(words)}, {"param", Value::list({name, what})}}));
  }

  // The lists are handed out by reference, so an empty one must outlive the call.
  inline static const Messages kSilence;
};

const FeatureEntry<Chat> chatEntry;

}  // namespace
}  // namespace server

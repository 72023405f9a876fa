/*
 * Keeps one board of comments for each stage, companion or talisman that somebody has asked about,
 * in a book that all players of the server share. Requests reach their board through findBoard,
 * which refuses unknown things and creates a board on first use, already filled with stock texts
 * signed by neighbours. Listing, liking and adding then work on that board in place. Ids come from
 * one counter for the whole book, so a comment's id is unique across boards.
 */
#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <utility>

#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/DungeonConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Newest.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

// Kinds of things that are spoken about. All stages share one.
constexpr int kStages = 0;
constexpr int kCompanions = 2;
constexpr int kTalismans = 5;

// Each kind has its own table of ids, and a kind that isn't listed here gives false. Since
// findBoard asks this first, requests can't make boards for things that aren't in the tables.
bool exists(int kind, int object) {
  return (kind == kStages && DungeonConfig.find(object)) ||
         (kind == kCompanions && BaseAttendantConfig.find(object)) ||
         (kind == kTalismans && BaseTalismanConfig.find(object));
}

// What neighbours say of things that nobody else has spoken about; the numbers in brackets are emojis.
using Texts = std::array<const char*, 6>;
constexpr Texts kAboutCompanions{
    "跟了我三个月，从没喊过累。就是吃得多。[003]",
    "前排站得住，后排也不慌，值得练。",
    "突破之后判若两人，材料别省。",
    "新人问一句：装备先给谁？",
    "昨晚靠它翻的盘，睡觉都笑醒了。[007]",
    "别问强不强，先看长得合不合眼缘。",
};
constexpr Texts kAboutTalismans{
    "攒了半个月才凑齐，一祭出来就值了。[002]", "配先手高的侍从，开场就能压住对面。",
    "升星之前先看看描述，别白花材料。",        "挂在腰上也好看，不用也想留着。",
    "换掉旧的那天，心里还空了一下。[010]",     "有人知道它原来的主人是谁吗？",
};
constexpr Texts kAboutStages{
    "卡了三天，把后排换成法攻就过了。[005]",
    "先手高一点，对面根本来不及出招。",
    "别硬冲，先看看别人的出招顺序。",
    "三个同族一起上，比单练一个管用。",
    "第七次了，这次一定。[001]",
    "过了！谢谢上面那位道友。[007]",
};

struct Comment {
  int id = 0;
  int author = 0;
  std::string text;
  double time = 0;
  // Set once when a board is filled and left at 0 for what players write. Likes of players go into
  // the set below, where a second like by the same player changes nothing.
  std::int64_t fans = 0;       // neighbours who like it
  std::set<int> likedBy = {};  // players
};
KEPT(Comment, id, author, text, time, fans, likedBy)

struct CommentBook {
  std::map<std::pair<int, int>, std::vector<Comment>> boards;  // by kinds of things and their ids
  int lastId = 0;
};
KEPT(CommentBook, boards, lastId)

Value describeComment(const Comment& comment, const Player& author) {
  // The number of likes shown is the sum of both sources: 5 fans and 2 players give 7.
  return Value::record({{"id", comment.id},
                        {"uid", author.id},
                        {"nick", author.name},
                        {"dh", author.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID)},
                        {"liked", comment.fans + std::ssize(comment.likedBy)},
                        {"time", static_cast<std::int64_t>(comment.time)},
                        {"content", comment.text}});
}

/// What players say about companions, talismans and dungeons. Some neighbours have spoken on each board
/// before anybody comes.
class Comments : public Feature {
 public:
  explicit Comments(GameServer& server) : Feature(server) {
    commands<Comments>({
        {Cmd::comment_list, &Comments::list},
        {Cmd::comment_like, &Comments::like},
        {Cmd::comment_add, &Comments::add},
    });
  }

 private:
  using Board = std::vector<Comment>;

  CommentBook& book() const { return server_.of<CommentBook>(); }

  /// Null for a thing that doesn't exist.
  Board* findBoard(const Value& request) {
    const std::pair place{request["kind"].toInt<int>(), request["object_id"].toInt<int>()};
    if (!exists(place.first, place.second)) return nullptr;
    // An existing board is left as it is, so the stock texts are added only once. The pointer
    // returned stays valid when other boards are added, because a map doesn't move its entries.
    const auto [found, isNew] = book().boards.try_emplace(place);
    if (isNew) fill(found->second, place.first, place.second);
    return &found->second;
  }

  // Kinds other than companions and talismans get the texts for stages, which is right only
  // because findBoard has checked the kind before.
  void fill(Board& board, int kind, int object) {
    const auto& texts = kind == kCompanions  ? kAboutCompanions
                        : kind == kTalismans ? kAboutTalismans
                                             : kAboutStages;
    // Gives 1 to 6 comments, the same number for the same object: 2101 % 6 is 1, so that companion
    // gets 2.
    const std::size_t count = 1 + static_cast<std::size_t>(object) % texts.size();
    const std::size_t speakers = server_.neighbours.size();
    // Stopping at the number of neighbours gives each comment another author. Without neighbours
    // the loop doesn't run, so the division by speakers below never meets a zero.
    for (std::size_t i = 0; i < std::min(count, speakers); ++i) {
      Comment& comment = board.emplace_back();
      const std::size_t first = static_cast<std::size_t>(object) + i;
      // With 10 neighbours, object 2101 takes those at 1 and 2. Their comments are dated 7200 and
      // 14400 before now and have 10 / 2 = 5 and 10 / 3 = 3 fans.
      comment = {.id = ++book().lastId,
                 .author = server_.neighbours[first % speakers]->id,
                 .text = texts[i],
                 .time = server_.now() - 7200 * static_cast<double>(i + 1),
                 .fans = static_cast<std::int64_t>(speakers / (i + 2))};
    }
  }

  Value list(Player& player, const Value& request) {
    const Board* const board = findBoard(request);
    if (!board) return code(kFailed);
    Value::List comments;
    Value::List liked;
    for (const Comment& comment : *board) {
      // A comment whose author can't be found is left out of the content, as there is no name to
      // show with it.
      if (const Player* author = server_.findPlayer(comment.author))
        comments.push_back(describeComment(comment, *author));
      if (comment.likedBy.contains(player.id)) liked.emplace_back(comment.id);
    }
    return Value::record({{"ids", liked}, {"content", comments}});
  }

  Value like(Player& player, const Value& request) {
    Board* const board = findBoard(request);
    if (!board) return code(kFailed);
    const auto found = std::ranges::find(*board, request["id"].toInt<int>(), &Comment::id);
    if (found == board->end()) return code(kFailed);
    // Mode 0 likes, any other mode takes the like back. Repeating either is harmless and still
    // answers with 0.
    if (request["mode"].toInt() == 0) {
      found->likedBy.insert(player.id);
    } else {
      found->likedBy.erase(player.id);
    }
    return code(0);
  }

  /// The news go out before the reply.
  Value add(Player& player, const Value& request) {
    constexpr std::size_t kMost = 50;
    const std::string text = request["content"].toText();
    Board* const board = findBoard(request);
    if (text.empty() || !board) return code(kFailed);
    // The board was filled when it was found, so a player's words come after those of the
    // neighbours even on a new board.
    board->push_back({.id = ++book().lastId, .author = player.id, .text = text, .time = server_.now()});
    forgetOldest(*board, kMost);
    player.push(Cmd::comment_news,
                Value::record({{"del_id", 0}, {"content", describeComment(board->back(), player)}}));
    return code(0);
  }
};

const FeatureEntry<Comments> commentsEntry;

}  // namespace
}  // namespace server

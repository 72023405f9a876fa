#include "server/Drops.h"

#include <map>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "types/AttrType.h"
#include "types/Tools.h"

namespace server {
namespace {

struct Find {
  int item;
  int amount;
  int weight;  // how often it turns up, compared with the others
};

constexpr int kIron = 10125;  // ten make a chest of equipment
constexpr int kSoup = 10062;  // mana
constexpr int kLotusHeart = 10063;
constexpr int kDice = 10004;
constexpr int kCake = 10013;   // strength for travels
constexpr int kOrder = 10067;  // a quick fight
constexpr int kSand = 10101;   // for talismans
constexpr int kPellet = 32012;
constexpr int kCharm = 10036;   // a new companion
constexpr int kCharms = 10112;  // five of them
constexpr int kSweep = 10032;
constexpr int kRefresh = 10029;  // of the mystery shop's goods
constexpr int kBun = 10226;
constexpr int kStones = 10011;
constexpr int kShard = 10113;  // of any common companion
constexpr int kBlueArms = 10131;
constexpr int kPurpleArms = 10132;
constexpr int kSwordSpirit = 10164;  // for talismans
constexpr int kMirrorSpirit = 10169;
constexpr int kEssence = 10126;  // of a smith's work
constexpr int kShardOfPlenty = 10191;
constexpr int kInvitation = 10234;
constexpr int kCaveKey = 10229;
constexpr int kLuckyLot = 20005;
constexpr int kNewClothes = 15402;
constexpr int kSilver = 10003;  // money in a box
constexpr int kDew = 10006;     // for companions
constexpr int kMuchDew = 10008;
constexpr int kTimber = 10212;    // resources of the home city
constexpr int kRule = 10302;      // an hour less to build
constexpr int kTea = 10301;       // five minutes less
constexpr int kInk = 10304;       // five minutes less to study
constexpr int kKerchief = 10305;  // an hour less
constexpr int kTraining = 10250;
constexpr int kFurnaceCharm = 10127;

/// Along the main road and in other places, the further the better.
const std::map<int, std::vector<Find>> kFinds{
    // After a victory on the ladder.
    {1000, {{kIron, 2, 40}, {kPellet, 2, 30}, {kSand, 10, 30}}},
    {1, {{kIron, 3, 40}, {kPellet, 2, 20}, {kSoup, 1, 20}, {kOrder, 1, 15}, {kCharm, 1, 5}}},
    {2, {{kIron, 4, 35}, {kPellet, 3, 20}, {kSoup, 1, 15}, {kOrder, 1, 15}, {kSand, 10, 10}, {kCharm, 1, 5}}},
    {3, {{kIron, 5, 30}, {kPellet, 4, 20}, {kSoup, 2, 15}, {kCake, 1, 15}, {kSand, 20, 15}, {kCharm, 1, 5}}},
    {4, {{kIron, 6, 30}, {kPellet, 5, 20}, {kSoup, 2, 15}, {kDice, 1, 5}, {kSand, 30, 25}, {kCharm, 1, 5}}},
    {5,
     {{kIron, 8, 30},
      {kPellet, 6, 20},
      {kLotusHeart, 1, 10},
      {kDice, 1, 5},
      {kSand, 40, 30},
      {kCharm, 1, 5}}},
    {6,
     {{kIron, 10, 30},
      {kPellet, 8, 20},
      {kLotusHeart, 1, 10},
      {kDice, 1, 5},
      {kSand, 60, 28},
      {kCharm, 1, 7}}},
    // Where treasure maps lead, the worn ones and the others.
    {501, {{kSand, 60, 30}, {kPellet, 8, 30}, {kLotusHeart, 1, 20}, {kCharm, 1, 20}}},
    {511, {{kSand, 200, 30}, {kPellet, 20, 25}, {kLotusHeart, 3, 20}, {kCharms, 1, 25}}},
    // What the questions and guardians there are worth, and at last a wrong answer.
    {502, {{kSand, 80, 30}, {kPellet, 10, 30}, {kLotusHeart, 1, 20}, {kCharm, 1, 20}}},
    {503, {{kSand, 100, 30}, {kPellet, 12, 30}, {kLotusHeart, 2, 20}, {kCharm, 1, 20}}},
    {504, {{kSand, 120, 30}, {kPellet, 15, 30}, {kLotusHeart, 2, 20}, {kCharm, 2, 20}}},
    {507, {{kIron, 2, 50}, {kSand, 10, 50}}},
    {512, {{kSand, 240, 30}, {kPellet, 24, 25}, {kLotusHeart, 3, 20}, {kCharms, 1, 25}}},
    {513, {{kSand, 280, 30}, {kPellet, 28, 25}, {kLotusHeart, 4, 20}, {kCharms, 1, 25}}},
    {514, {{kSand, 320, 30}, {kPellet, 32, 25}, {kLotusHeart, 4, 20}, {kCharms, 2, 25}}},
    {517, {{kIron, 5, 50}, {kSand, 30, 50}}},
    // Picked up by companions who are on their feet all day.
    {601, {{kPellet, 4, 40}, {kSand, 30, 40}, {kSoup, 1, 20}}},
    // From visitors at home, the last from those who are paid.
    {81001, {{kIron, 2, 50}, {kSoup, 1, 30}, {kSand, 10, 20}}},
    {81002, {{kIron, 3, 50}, {kSoup, 1, 30}, {kSand, 15, 20}}},
    {81003, {{kIron, 3, 45}, {kSoup, 1, 30}, {kSand, 20, 25}}},
    {81004, {{kIron, 4, 45}, {kSoup, 1, 30}, {kSand, 25, 25}}},
    {81005, {{kIron, 8, 35}, {kLotusHeart, 1, 30}, {kSand, 60, 25}, {kCharm, 1, 10}}},
    // On journeys, by the level of the board: what is found, paid for and fought for.
    {92001, {{kIron, 2, 40}, {kSoup, 1, 25}, {kSand, 8, 25}, {kPellet, 1, 10}}},
    {92002, {{kIron, 4, 40}, {kSoup, 1, 25}, {kSand, 16, 25}, {kPellet, 2, 10}}},
    {92003, {{kIron, 6, 40}, {kSoup, 2, 25}, {kSand, 24, 25}, {kPellet, 3, 10}}},
    {92011, {{kIron, 4, 40}, {kSand, 15, 30}, {kPellet, 3, 20}, {kRefresh, 1, 10}}},
    {92012, {{kIron, 8, 40}, {kSand, 30, 30}, {kPellet, 6, 20}, {kRefresh, 1, 10}}},
    {92013, {{kIron, 12, 40}, {kSand, 45, 30}, {kPellet, 9, 20}, {kRefresh, 2, 10}}},
    {92021, {{kIron, 6, 45}, {kSand, 25, 35}, {kOrder, 1, 20}}},
    {92022, {{kIron, 12, 45}, {kSand, 50, 35}, {kOrder, 1, 20}}},
    {92023, {{kIron, 18, 45}, {kSand, 75, 35}, {kOrder, 2, 20}}},
    // For verses that were known, and for those that weren't.
    {91401, {{kIron, 4, 40}, {kSoup, 1, 30}, {kSand, 15, 30}}},
    {914011, {{kIron, 1, 100}}},
    // In cultivation chests, by the surprise that they promise.
    {10994, {{kSweep, 2, 40}, {kRefresh, 1, 30}, {kBun, 1, 30}}},
    {10995, {{kStones, 1, 50}, {kPellet, 5, 50}}},
    {10996, {{kCharm, 2, 50}, {kShard, 3, 50}}},
    {10997, {{kBlueArms, 1, 30}, {kPurpleArms, 1, 10}, {kSwordSpirit, 5, 30}, {kMirrorSpirit, 5, 30}}},
    {10998, {{kOrder, 1, 40}, {kLotusHeart, 1, 30}, {kDice, 1, 15}, {kCharm, 1, 15}}},
    // The special prizes of lotteries, as their tips name them.
    {10004, {{kCharm, 5, 40}, {kEssence, 10, 30}, {kShardOfPlenty, 1, 20}, {kInvitation, 1, 10}}},
    {10012, {{kCharms, 1, 40}, {kCaveKey, 2, 30}, {kLuckyLot, 10, 20}, {kNewClothes, 1, 10}}},
    // In gifts to a league, the dearer the better, and in its great ones.
    {401, {{kSilver, 1, 30}, {kDew, 1, 30}, {kTea, 2, 20}, {kInk, 2, 20}}},
    {402, {{kSilver, 2, 30}, {kDew, 2, 30}, {kTimber, 1, 20}, {kRule, 1, 10}, {kKerchief, 1, 10}}},
    {403, {{kSilver, 4, 30}, {kDew, 4, 20}, {kTimber, 2, 20}, {kRule, 2, 15}, {kKerchief, 2, 15}}},
    {404, {{kSilver, 6, 30}, {kMuchDew, 1, 20}, {kTimber, 3, 20}, {kRule, 3, 15}, {kKerchief, 3, 15}}},
    {405, {{kSilver, 10, 30}, {kMuchDew, 2, 20}, {kTimber, 5, 20}, {kRule, 5, 15}, {kKerchief, 5, 15}}},
    {411, {{kTraining, 2, 60}, {kFurnaceCharm, 1, 40}}},
    {412, {{kTraining, 4, 60}, {kFurnaceCharm, 2, 40}}},
    {413, {{kTraining, 6, 55}, {kFurnaceCharm, 3, 35}, {kCharm, 1, 10}}},
    {414, {{kTraining, 8, 55}, {kFurnaceCharm, 4, 35}, {kCharm, 2, 10}}},
    {415, {{kTraining, 10, 55}, {kFurnaceCharm, 5, 35}, {kCharms, 1, 10}}},
    // On the cards of the devil town, by its halls.
    {101, {{kSand, 60, 25}, {kLotusHeart, 1, 15}, {kOrder, 1, 20}, {kCharm, 1, 25}, {kCharms, 1, 15}}},
    {102, {{kSand, 80, 25}, {kLotusHeart, 1, 15}, {kOrder, 1, 20}, {kCharm, 2, 25}, {kCharms, 1, 15}}},
    {103, {{kSand, 100, 25}, {kLotusHeart, 1, 15}, {kOrder, 1, 20}, {kCharm, 2, 25}, {kCharms, 1, 15}}},
    {104, {{kSand, 120, 25}, {kLotusHeart, 2, 15}, {kOrder, 1, 20}, {kCharm, 3, 25}, {kCharms, 1, 15}}},
    {105, {{kSand, 140, 25}, {kLotusHeart, 2, 15}, {kOrder, 2, 20}, {kCharm, 3, 25}, {kCharms, 1, 15}}},
    {106, {{kSand, 160, 25}, {kLotusHeart, 2, 15}, {kOrder, 2, 20}, {kCharm, 4, 25}, {kCharms, 2, 15}}},
    {107, {{kSand, 180, 25}, {kLotusHeart, 2, 15}, {kOrder, 2, 20}, {kCharm, 4, 25}, {kCharms, 2, 15}}},
    {108, {{kSand, 200, 25}, {kLotusHeart, 3, 15}, {kOrder, 2, 20}, {kCharm, 5, 25}, {kCharms, 2, 15}}},
    {109, {{kSand, 220, 25}, {kLotusHeart, 3, 15}, {kOrder, 2, 20}, {kCharm, 5, 25}, {kCharms, 2, 15}}},
    {110, {{kSand, 240, 25}, {kLotusHeart, 3, 15}, {kOrder, 3, 20}, {kCharm, 6, 25}, {kCharms, 2, 15}}},
};

}  // namespace

Triple drawDrop(int key) {
  const auto finds = kFinds.find(key);
  if (finds == kFinds.end()) return {.amount = 0};
  std::int64_t all = 0;
  for (const Find& find : finds->second) all += find.weight;
  std::int64_t drawn = engine::randomSource().whole(1, all);
  for (const Find& find : finds->second) {
    drawn -= find.weight;
    if (drawn <= 0) return tools(find.item, find.amount);
  }
  return {.amount = 0};
}

}  // namespace server

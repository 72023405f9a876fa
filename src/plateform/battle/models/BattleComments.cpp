/*
 * Hands out a battle's comments one at a time and remembers whether the player wants them. The
 * server first sends a list of ids; takeNext() gives out the next id, the caller requests its
 * text, and onRecvCommentDetail() passes that on to be shown. `hasStageSpoken_` both lets the
 * stage speak once and marks a showing in which ids have been handed out.
 */
#include "plateform/battle/models/BattleComments.h"

#include <iterator>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "plateform/battle/models/BattleDB.h"
#include "ui/role/DhRank.h"
#include "ui/role/PlayerDB.h"
#include "util/RichTextUtil.h"

using engine::Value;

namespace {

// The player's id is part of the key, so accounts on the same device keep separate choices.
std::string getKey() { return "LOC_BattleBarrage_" + Game->playerDB->getPlayerUid().print(); }

std::vector<RichElement> makeComment(const std::string& name, engine::Color color, const std::string& text) {
  constexpr float kLongest = 1500;
  constexpr float kSize = 20;
  constexpr engine::Color kOutline{54, 47, 37};
  std::vector<RichElement> content = parseContentToTable({.content = text});
  for (RichElement& piece : content) {
    piece.color = BATNameColor::COMMENT;
    piece.outline = kOutline;
    piece.fontSize = kSize;
  }
  // The limit applies to the text alone, as the name is put in front afterwards.
  RichTextUtil::dealWithOneLine(content, kLongest);
  std::vector<RichElement> comment{
      {.content = name + ": ", .color = color, .outline = kOutline, .fontSize = 24}};
  std::ranges::move(content, std::back_inserter(comment));
  return comment;
}

}  // namespace

void BattleComments::refreshIsOpenBarrage() {
  const auto stored = Game->localDB->getUsrValue(getKey());
  isOpen_ = stored ? std::optional(*stored == "1") : std::nullopt;
}

void BattleComments::setOpenBarrageValue(bool open) {
  isOpen_ = open;
  Game->localDB->insertUsrValue(getKey(), open ? 1 : 0);
}

void BattleComments::restart() {
  next_ = 0;
  hasStageSpoken_ = false;
}

void BattleComments::onRecvCommentShorts(const Value& content) {
  shorts_.clear();
  // `hasStageSpoken_` stays as it is: a list that arrives during the battle doesn't make the stage
  // speak again.
  next_ = 0;
  for (const Value& comment : content.items()) shorts_.push_back(comment["id"].toInt());
}

// With a stage text and the ids 7 and 9, successive calls return 0 (showing the text), 7, 9 and
// then 0.
std::int64_t BattleComments::takeNext(const Show& show) {
  if (!hasStageSpoken_) {
    hasStageSpoken_ = true;
    const auto* scene = DungeonConfig.find(battle_.getReport().scene_id);
    const std::string text = scene && scene->danmu != 0
                                 ? stringCfgCom.content("dungeon_danmu_" + std::to_string(scene->danmu))
                                 : "";
    if (!text.empty()) {
      show(makeComment(stringCfgCom.content("com_system"), BATNameColor::SYSTEM_NAME, text), true);
      return 0;
    }
  }
  return next_ < shorts_.size() ? shorts_[next_++] : 0;
}

void BattleComments::onRecvCommentDetail(const Value& content, const Show& show) const {
  const Value& comment = content[0];
  // After restart() the flag is false until takeNext() runs again, which drops an answer to an
  // earlier request.
  if (!hasStageSpoken_ || comment["content"].toText().empty()) return;
  show(makeComment(comment["nick"].print(), DhRank::getDHNameColor(comment["dh"].toInt<int>()),
                   comment["content"].toText()),
       false);
}

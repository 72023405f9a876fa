/*
 * Keeps one drawn line for each march, by its id, and brings it in step with the march data held
 * by `slgMapCom`. Messages only name what changed; the details are read from there. A march in a
 * fight isn't updated until the fight is over, and is then brought up to date or dropped. Leaving
 * the map clears the lines, and entering it builds them again from the same data.
 */
#include "ui/slg/slgLayout/SlgWorldLineLayout.h"

#include "GameClass.h"
#include "lib/protocol/Commands.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/slgActor/WorldLine.h"

using engine::Value;

SlgWorldLineLayout::SlgWorldLineLayout(engine::Node& node)
    : SlgBaseLayout(SLG_MAP_BASE_ORDER::Default, node) {}

SlgWorldLineLayout::~SlgWorldLineLayout() = default;

void SlgWorldLineLayout::onProLoadComplete() {
  constexpr int kSoldiers = 15;
  pool().initPoolObjCount(SLG_MAP_POOL_OBJ_TYPE::Spine, kSoldiers, "slgSolider");
  refreshAllWorldLine();
}

void SlgWorldLineLayout::onMapExit() { lines_.clear(); }

void SlgWorldLineLayout::refreshAllWorldLine() {
  // Marches that ended unnoticed here go first; the rest are then updated or created.
  std::erase_if(lines_, [](const auto& line) { return !Game->slgMapCom->getWorldLineData(line.first); });
  for (const auto& [id, line] : Game->slgMapCom->getAllWorldLineData()) showLine(id);
}

void SlgWorldLineLayout::showLine(std::int64_t id) {
  const LineInfo* const info = Game->slgMapCom->getWorldLineData(id);
  if (!info) return;
  std::unique_ptr<WorldLine>& line = lines_[id];
  if (!line) line = std::make_unique<WorldLine>(node(), pool());
  // News that comes during a fight isn't drawn now; `onFightOver` reads the data again and catches
  // up.
  if (!line->isInAck()) line->updateInfo(*info);
}

void SlgWorldLineLayout::onFightOver(std::int64_t id) {
  if (const LineInfo* const info = Game->slgMapCom->getWorldLineData(id)) {
    lines_[id]->updateInfo(*info, true);
  } else {
    lines_.erase(id);
  }
}

void SlgWorldLineLayout::notify(const Value& command, const Value& data) {
  if (command == Value(Cmd::world_lines)) {
    for (const Value& id : data["bat_del_line"].items()) {
      const auto line = lines_.find(id.toInt());
      if (line == lines_.end()) continue;
      // The id is copied into the callback, since the map entry may be gone when it runs.
      line->second->updateAckAction({this, [this, each = line->first] { onFightOver(each); }});
    }
    for (const Value& id : data["del_line"].items()) lines_.erase(id.toInt());
  }
  if (command == Value(Cmd::world_blocks) || command == Value(Cmd::world_lines)) {
    for (const Value& line : data["line_info"].items()) showLine(line["id"].toInt());
  }
}

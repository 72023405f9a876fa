/*
 * Fills a map from model number to layout out of one literal file, and find serves pointers into
 * that map. A pointer from find holds until the next load, which destroys the old entries.
 */
#include "data/ModelCfg.h"

#include "engine/Engine.h"
#include "engine/core/Literal.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

using engine::Value;

ModelLayouts ModelCfg;

namespace {

ModelLayout readLayout(const Value& row) {
  // Passes the caller's default on as toReal's fallback, which is 1 for the scales and the
  // opacity.
  const auto number = [&row](const char* field, float otherwise) {
    return static_cast<float>(row[field].toReal(otherwise));
  };
  const Value& shadow = row["EM_shadow_pos"];
  return {.EM_shadow_pos = {static_cast<float>(shadow[0].toReal()), static_cast<float>(shadow[1].toReal())},
          .EM_shadow_x = number("EM_shadow_x", 1),
          .EM_shadow_y = number("EM_shadow_y", 1),
          .EM_pos_black = number("EM_pos_black", 1),
          .EM_size_m = number("EM_size_m", 1),
          .EM_ack_trigger = row["EM_ack_trigger"].toReal()};
}

}  // namespace

void ModelLayouts::load() {
  layouts_.clear();
  const auto text = engine::files().read("battle/skillCfg/modelConfig.elua");
  // A missing file ends quietly with no layouts, while an unreadable one is reported below.
  if (!text) return;
  const auto rows = engine::readLiteral(*text);
  if (!rows) engine::printError("battle/skillCfg/modelConfig.elua is broken");
  for (const auto& [model, row] : rows.value_or(Value()).fields()) {
    layouts_[Value(model).toNumber().toInt<int>()] = readLayout(row);
  }
}

const ModelLayout* ModelLayouts::find(int model) const {
  const auto found = layouts_.find(model);
  return found == layouts_.end() ? nullptr : &found->second;
}

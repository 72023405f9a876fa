#pragma once

#include "engine/core/Value.h"
#include "server/fight/Side.h"

// The records of which the report of a fight consists.
namespace server {

engine::Value describeSide(const Side& side);
engine::Value listFighters(const Lineup& lineup);
engine::Value listTalismans(const Lineup& lineup);

/// What a buff does to its side at one moment.
struct BuffStep {
  int buff = 0;
  BuffOp::Type op = BuffOp::Add;
  std::int64_t hpChange = 0;
};
engine::Value describe(const BuffStep& step, const Side& side);

}  // namespace server

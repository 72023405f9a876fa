#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "types/Triple.h"
#include "ui/common/ItemCell.h"

namespace engine {
class ListView;
}

// Taps beside the rewards of a list go to what lies below it.

/// One cell for each reward, a copy of the model that `addToolAttr` fills. The list is as long as its cells,
/// up to its length in the layout. Cells that it has are used again.
void showRewards(engine::ListView& list, const engine::Widget& model, const std::vector<Triple>& rewards,
                 ItemTap tap = ItemTap::detail);

/// The rewards pop in one after another, a few to a row. The list grows with its rows up to its height in the
/// layout. The row has a "cell", whose width is the step to the next one, with the item's cell "panel" and
/// the place "ani" for the effect that it comes with.
void popInRewards(engine::ListView& list, const engine::Widget& row, const std::vector<Triple>& rewards);

/// On paper: of an amount or a condition that the player has reached, or that he is short of.
engine::Color colorOfEnough(bool isEnough);

/// Lets the HUD and the player's page show that his rank has gained experience, if the rewards held any. For
/// windows of rewards that have closed.
void tellRankExp(const std::vector<Triple>& rewards);

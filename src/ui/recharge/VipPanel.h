#pragma once

namespace engine {
class Node;
class ScrollView;
class Widget;
}  // namespace engine

// VIP levels, as the screens of the top-up show them.

/// How far the player is on the way to the next one, in a `vipGrade.xml`.
void showVipGrade(engine::Node& panel);
/// What a level allows, in copies of a `privilege.xml`.
void showPrivileges(engine::ScrollView& list, engine::Widget& line, int vip);
/// The gift of a level, in a `vipGift.xml`, with its way to the player. Items are copies of the cell.
void showVipGift(engine::Node& panel, const engine::Widget& cell, int vip);

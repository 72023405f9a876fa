#pragma once

#include "ui/chat/FriendData.h"
#include "ui/common/PlayerLine.h"

PlayerBrief briefOf(const FriendData& player);

/// Shows a friend in a row of `ui/friend/friendRow.xml`: who he is, how close the two are and what they are
/// to each other; whether he is there, or what he has written.
void showFriend(engine::Widget& row, const FriendData& player);

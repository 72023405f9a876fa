#pragma once

#include <memory>
#include <string>

namespace engine {
class Value;
class Widget;
}  // namespace engine

class Actor;

// What the steps of stories and the moments of cut-scenes have in common.

/// The column `bg`: {"1", 700} is the home view, scrolled there. Pop-ups that lie over it close.
void showHomeBehind(const engine::Value& bg);
/// The column `bgm`: nothing leaves the music as it is, and "0" pauses it.
void playStoryMusic(const std::string& bgm);
/// The column `sound`, of which "0" is none.
std::string getStorySound(const std::string& sound);

/// Lets a companion stand in the place, seen from the waist up.
std::shared_ptr<Actor> addStageFigure(engine::Widget& place, int companion, bool isMirrored = false);

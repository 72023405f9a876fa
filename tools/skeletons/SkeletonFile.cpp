/*
 * Puts together the text of a .skel file. A Movement takes the keys of one bone at a time in four
 * channels, and endBone files them under the bone's name; addAnimation then copies the finished
 * channels into the SkeletonFile. Bones, slots, skins and animations gather as separate lists that
 * write() joins. Places are multiplied by the unit and their y is turned round on the way. Names
 * are put in without escaping, so they must hold no quotes or backslashes.
 */
#include "SkeletonFile.h"

#include <fmt/format.h>

#include <cmath>

#include "KitFiles.h"

namespace {

std::string rounded(double number, double steps) {
  // With 10 steps, 12.34 becomes 123 and then 12.3. A tiny negative number would round to -0, so
  // zero is written apart: callers compare the text with "0".
  const double whole = std::round(number * steps);
  return fmt::format("{:g}", whole == 0 ? 0 : whole / steps);
}

/// Lengths and degrees as short as a tenth allows, shares as short as a thousandth does.
std::string length(double number) { return rounded(number, 10); }
std::string share(double number) { return rounded(number, 1000); }
std::string lengths(double x, double y) { return length(x) + ", " + length(y); }
std::string shares(double x, double y) { return share(x) + ", " + share(y); }

// The comma goes before an entry, so none is left over after the last, which JSON forbids.
void append(std::string& list, const std::string& entry) { list += (list.empty() ? "  " : ",\n  ") + entry; }

}  // namespace

void Movement::add(Channel& channel, bool acts, double time, const std::string& value,
                   const std::string& curve) {
  // One key that differs from rest is enough to keep all keys of the channel, the resting ones
  // included.
  channel.acts |= acts;
  channel.keys += fmt::format("{}[{}, {}{}]", channel.keys.empty() ? "" : ", ", share(time), value,
                              curve.empty() ? "" : ", \"" + curve + "\"");
}

void Movement::move(double time, double x, double y, const std::string& curve) {
  // With a unit of 2.5, a y of 4 is written as -10. The test below sees the rounded text, so a
  // shift that rounds to nothing doesn't count as movement.
  const std::string value = lengths(x * unit_, -y * unit_);
  add(moves_, value != "0, 0", time, value, curve);
}

void Movement::turn(double time, double degrees, const std::string& curve) {
  const std::string value = length(degrees);
  add(turns_, value != "0", time, value, curve);
}

void Movement::stretch(double time, double x, double y, const std::string& curve) {
  const std::string value = shares(x, y);
  // Stretches multiply, so their rest is 1 and not 0.
  add(stretches_, value != "1, 1", time, value, curve);
}

void Movement::fade(double time, double opacity, const std::string& curve) {
  // Counts even at 1, because the bone itself may be hidden and a key of 1 is what shows it.
  add(fades_, true, time, share(opacity), curve);
}

// Has to follow the keys of each bone, or they would run into those of the next. Channels in which
// nothing acted are dropped, and all four are emptied for the next bone.
void Movement::endBone(const std::string& name) {
  for (Channel* channel : {&moves_, &turns_, &stretches_, &fades_}) {
    if (channel->acts) {
      channel->bones +=
          fmt::format("{}\"{}\": [{}]", channel->bones.empty() ? "" : ",\n    ", name, channel->keys);
    }
    channel->keys.clear();
    channel->acts = false;
  }
}

void SkeletonFile::addBone(const std::string& name, const std::string& parent, const Stand& rest,
                           double opacity) {
  std::string text = "{\"name\": \"" + name + "\"";
  const auto add = [&text](const char* key, const std::string& value, const char* usual) {
    // What equals the usual value after rounding is left out, so the texts given as usual must be
    // written just as length() and share() write them.
    if (value != usual) text += fmt::format(", \"{}\": {}", key, value);
  };
  if (!parent.empty()) text += ", \"parent\": \"" + parent + "\"";
  add("at", fmt::format("[{}]", lengths(rest.x * unit_, -rest.y * unit_)), "[0, 0]");
  add("turn", length(rest.turn), "0");
  add("stretch", fmt::format("[{}]", shares(rest.stretchX, rest.stretchY)), "[1, 1]");
  add("opacity", share(opacity), "1");
  append(bones_, text + "}");
}

void SkeletonFile::addSlot(const std::string& bone, const std::string& picture, bool isLight) {
  append(slots_, fmt::format("[\"{}\", \"{}\"{}]", bone, picture, isLight ? ", \"add\"" : ""));
}

void SkeletonFile::addSkin(const std::string& name, const std::map<std::string, std::string>& pictures) {
  std::string text;
  // Maps the picture a slot names to the one this skin shows in its place.
  for (const auto& [usual, other] : pictures)
    text += fmt::format("{}\"{}\": \"{}\"", text.empty() ? "" : ", ", usual, other);
  append(skins_, fmt::format("\"{}\": {{{}}}", name, text));
}

void SkeletonFile::addAnimation(const std::string& name, const Movement& movement) {
  std::string text = fmt::format("\"{}\": {{\"length\": {}", name, share(movement.length_));
  // Time 0 stands for no event, so one at the very start can't be written.
  if (movement.eventTime_ > 0) {
    text += fmt::format(", \"events\": [[{}, \"{}\"]]", share(movement.eventTime_), movement.event_);
  }
  for (const auto* channel : {&movement.moves_, &movement.turns_, &movement.stretches_, &movement.fades_}) {
    // Channels without bones are left out; an animation in which nothing moves has just its
    // length.
    if (!channel->bones.empty())
      text += fmt::format(",\n   \"{}\": {{\n    {}}}", channel->name, channel->bones);
  }
  append(animations_, text + "}");
}

void SkeletonFile::addAlias(const std::string& name, const std::string& animation) {
  // A text in place of a record marks the alias, in the same list as the animations.
  append(animations_, fmt::format("\"{}\": \"{}\"", name, animation));
}

void SkeletonFile::write(const std::string& path) const {
  // The path comes without its extension. The part for skins is left out when there are none.
  writeOutput(path + ".skel",
              fmt::format("{{\"curve\": \"{}\",\n\"bones\": [\n{}\n],\n\"slots\": "
                          "[\n{}\n],\n{}\"animations\": {{\n{}\n}}}}\n",
                          curve_, bones_, slots_, skins_.empty() ? "" : "\"skins\": {\n" + skins_ + "\n},\n",
                          animations_));
}

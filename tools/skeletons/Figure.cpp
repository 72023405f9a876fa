/*
 * Builds one figure from a look and the kit's body table, and writes it as a skeleton or as a
 * portrait. The constructor settles which slots have a drawing, and both writers go through that
 * list in its order. In the skeleton the stance is worked into the resting bones and movements are
 * written as differences from that rest, so addBones and makeMovement must agree on it. The
 * portrait takes its places from getPlace, which knows no stance.
 */
#include "Figure.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Atlas.h"
#include "Drawing.h"
#include "KitFiles.h"
#include "SkeletonFile.h"
#include "SmallPng.h"

using engine::Value;

namespace {

constexpr double kUnit = 2.5;  // of the skeleton, to one of the kit
constexpr float kDensity = 2;  // pixels to a unit of the kit
constexpr const char* kGround = "ground";
constexpr double kGhostShadow = 0.5;

/// A part's name with its words filled in; empty when one of them is.
std::string fillWords(std::string name, const std::map<std::string, std::string>& words) {
  // Each round searches from the front again: with "near" as "bare", a name like "arm-{near}"
  // becomes "arm-bare", and braces inside a filled-in word would be filled too.
  for (std::size_t open = name.find('{'); open != std::string::npos; open = name.find('{')) {
    const std::size_t close = name.find('}', open);
    const auto word = words.find(name.substr(open + 1, close - open - 1));
    // The marks of a beast's coat may be missing, every other word stands for a thing.
    const bool isEnding = word != words.end() && word->first == "marks";
    // An empty "marks" just closes the gap, but it needs its entry in the map: a word without one
    // drops the whole name.
    if (!isEnding && (word == words.end() || word->second.empty())) return {};
    name.replace(open, close - open + 1, word->second);
  }
  return name;
}

}  // namespace

// Members are set in the order of their declaration, so the body is looked up by look_, the
// parameter having been moved from. body_ refers into the kit, which has to outlive the figure.
Figure::Figure(const FigureKit& kit, Look look)
    : kit_(kit), look_(std::move(look)), body_(kit.getBody(look_)), stance_(body_["stand"][look_.stance]) {
  slots_.push_back({kGround, kGround});
  for (const Value& slot : body_["slots"].items()) {
    const std::string part = fillWords(slot[1].toText(), look_.words);
    // An empty word or a missing drawing costs the figure this slot, which is how somebody without
    // a hat gets none.
    if (!part.empty() && !kit.getPart(part, look_).empty()) slots_.push_back({slot[0].toText(), part});
  }
}

Stand Figure::getStand(const std::string& bone, const Value& stand) const {
  // Under a long robe legs turn half as far, 15 degrees for 30. Stance and poses both pass through
  // here, so their difference shrinks alike.
  const bool isLeg = bone.starts_with("leg_") || bone.starts_with("shin_") || bone.starts_with("foot_");
  return {stand["x"].toReal(), stand["y"].toReal(), stand["r"].toReal() * (isLeg && look_.longRobe ? 0.5 : 1),
          stand["sx"].toReal(1), stand["sy"].toReal(1)};
}

Stand Figure::getStand(const std::string& bone, const Value& pose, bool adds) const {
  // With a rest turned by 10 and a pose by 5, the result is 15 when the pose adds and 5 when it
  // doesn't. Stretches multiply instead, and a bone the pose doesn't name stays at rest.
  const Stand rest = getStand(bone, stance_[bone]);
  if (!pose.has(bone)) return rest;
  const Stand own = getStand(bone, pose[bone]);
  if (!adds) return own;
  return {rest.x + own.x, rest.y + own.y, rest.turn + own.turn, rest.stretchX * own.stretchX,
          rest.stretchY * own.stretchY};
}

/// Some bones and movements need what only one stance has, such as a desk.
bool Figure::isOfStance(const Value& part) const {
  return !part.has("stance") || part["stance"] == look_.stance;
}

// --- the skeleton ---

void Figure::addBones(SkeletonFile& file) const {
  file.addBone(kGround, "", {}, look_.floats ? kGhostShadow : 1);
  for (const Value& bone : body_["bones"].items()) {
    if (!isOfStance(bone)) continue;
    const std::string& name = bone["name"].toText();
    const Stand stand = getStand(name, stance_[name]);
    // The build goes into the bone alone. Movement keys are quotients of stances without it, so
    // they are the same for every build.
    const double build = look_.build[name].toReal(1);
    file.addBone(name, bone["parent"].toText(),
                 {bone["x"].toReal() + stand.x, bone["y"].toReal() + stand.y, bone["r"].toReal() + stand.turn,
                  stand.stretchX * build, stand.stretchY * build});
  }
}

Movement Figure::makeMovement(const Value& move) const {
  const double length = move["time"].toReal();
  Value::List keys = move["keys"].items();
  // A loop has to end as it began: with a length of 1.2 and the last key at 0.8, the first key is
  // repeated at 1.2. This needs at least one key.
  if (move["loop"].toBool() && keys.back()["t"].toReal() < length) {
    keys.push_back(keys.front());
    keys.back().set("t", length);
  }
  Movement movement(length, kUnit);
  // An event at time 0 is not written, see SkeletonFile::addAnimation.
  movement.setEvent(move["hit"].toReal(), "hit");
  for (const Value& bone : body_["bones"].items()) {
    const std::string& name = bone["name"].toText();
    const Stand rest = getStand(name, stance_[name]);
    for (const Value& key : keys) {
      const Stand stand = getStand(name, key["pose"], move["add"].toBool());
      const double time = key["t"].toReal();
      // A rest turned by 10 and a key at 25 give a turn of 15; stretches are divided, so 1 means
      // no change.
      movement.move(time, stand.x - rest.x, stand.y - rest.y);
      movement.turn(time, stand.turn - rest.turn);
      movement.stretch(time, stand.stretchX / rest.stretchX, stand.stretchY / rest.stretchY);
    }
    movement.endBone(name);
  }
  return movement;
}

void Figure::writeSkeleton(const std::string& path) const {
  SkeletonFile file(kUnit);
  Atlas atlas(kDensity);
  addBones(file);
  for (const Slot& slot : slots_) {
    file.addSlot(slot.bone, slot.part);
    // The slot refers to its picture by the part's name, so the atlas must hold it under the same
    // one.
    atlas.add(slot.part, kit_.getPart(slot.part, look_));
  }
  for (const auto& [name, move] : body_["moves"].fields()) {
    if (isOfStance(move)) file.addAnimation(name, makeMovement(move));
  }
  for (const auto& [name, other] : kit_.getChoice()["moves"].fields()) file.addAlias(name, other.toText());
  file.write(path);
  atlas.write(path, static_cast<float>(kUnit));
}

// --- the portrait ---

void Figure::writePortrait(const std::string& path) const {
  const Value& portrait = kit_.getChoice()["portrait"];
  const auto side = portrait["side"].toInt<int>();
  const double density = portrait["density"].toReal(1);
  const double scale = portrait["scale"].toReal() * density;
  const engine::Affine unplaced = getPlace("nape");
  const Value& shown = portrait["bones"];
  const auto point = [&](const char* name) {
    return engine::Vec2{static_cast<float>(portrait[name][0].toReal() * side * density),
                        static_cast<float>(portrait[name][1].toReal() * side * density)};
  };
  const engine::Vec2 nape = point("nape");
  const auto zoom = static_cast<float>(scale);
  // Shifts the nape to its pixel: with the nape at 10, a zoom of 2 and pixel 100 the shift is 80,
  // as 10 * 2 + 80 = 100.
  const engine::Affine frame{zoom, 0, 0, zoom, nape.x - unplaced.tx * zoom, nape.y - unplaced.ty * zoom};

  const int pixels = static_cast<int>(side * density);
  Canvas canvas(pixels, pixels);
  for (const Slot& slot : slots_) {
    const auto& bones = shown.items();
    if (std::find(bones.begin(), bones.end(), Value(slot.bone)) == bones.end()) continue;
    canvas.draw(Drawing(kit_.getPart(slot.part, look_)), frame * getPlace(slot.bone));
  }
  if (look_.floats) {
    // The flame hangs on no bone. It has its own point, given like the nape's as a share of the
    // side.
    const engine::Vec2 flame = point("flame");
    canvas.draw(Drawing(kit_.getPart("mark-flame", look_)), {zoom, 0, 0, zoom, flame.x, flame.y});
  }
  writeOutput(path, writeSmallPng(canvas.getImage()));
}

// Goes up from bone to parent, so a larger build also enlarges and moves apart what hangs on the
// bone. Parents must not form a ring, or this would not end.
engine::Affine Figure::getPlace(const std::string& name) const {
  for (const Value& bone : body_["bones"].items()) {
    if (bone["name"].toText() != name) continue;
    const double angle = bone["r"].toReal() * std::numbers::pi / 180;
    const double build = look_.build[name].toReal(1);
    const auto cosine = static_cast<float>(std::cos(angle) * build);
    const auto sine = static_cast<float>(std::sin(angle) * build);
    const engine::Affine own{cosine,
                             sine,
                             -sine,
                             cosine,
                             static_cast<float>(bone["x"].toReal()),
                             static_cast<float>(bone["y"].toReal())};
    return bone.has("parent") ? getPlace(bone["parent"].toText()) * own : own;
  }
  return {};
}

/*
 * Turns a body from the kit and a look into a skeleton with its atlas, and into a portrait. The
 * constructor settles which parts the figure wears, and both outputs go by that list of slots. The
 * stance is written into the bones themselves, so the moves hold only what differs from it. The
 * portrait needs no skeleton file: getPlace works out where a bone stands from the same stance and
 * build.
 */
#include "Figure.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

#include "Atlas.h"
#include "Drawing.h"
#include "OutputFile.h"

using engine::Value;

namespace {

constexpr double kUnit = 2.5;  // of the skeleton, to one of the kit
constexpr float kDensity = 2;  // pixels to a unit of the kit
constexpr const char* kGround = "ground";
constexpr double kGhostShadow = 0.5;

/// As short as a tenth of a unit allows.
std::string shortNumber(double number) {
  // Small negative numbers round to -0, which would print as "-0" and no longer equal the "0" that
  // the writers compare with. So -0.04 gives "0" and 1.26 gives "1.3".
  const double rounded = std::round(number * 10) / 10;
  return fmt::format("{:g}", rounded == 0 ? 0 : rounded);
}

std::string ratio(double number) { return fmt::format("{:g}", std::round(number * 1000) / 1000); }

/// A part's name with its words filled in; empty when one of them is.
std::string fillWords(std::string name, const std::map<std::string, std::string>& words) {
  // With hat as "cap", "head-{hat}" becomes "head-cap"; with hat unknown or empty the whole name
  // is dropped, and the constructor leaves out the slot.
  for (std::size_t open = name.find('{'); open != std::string::npos; open = name.find('{')) {
    const std::size_t close = name.find('}', open);
    const auto word = words.find(name.substr(open + 1, close - open - 1));
    // The marks of a beast's coat may be missing, every other word stands for a thing.
    const bool isEnding = word != words.end() && word->first == "marks";
    if (!isEnding && (word == words.end() || word->second.empty())) return {};
    name.replace(open, close - open + 1, word->second);
  }
  return name;
}

/// What the bones do in one way: their keys, without those of bones that stay at rest.
class Channel {
 public:
  Channel(const char* name, std::string rest) : name_(name), rest_(std::move(rest)) {}

  void add(double time, const std::string& value) {
    keys_ += fmt::format("{}[{:g}, {}]", keys_.empty() ? "" : ", ", time, value);
    // Compares the rounded text, not the number, so a motion too small to be printed counts as
    // rest.
    acts_ |= value != rest_;
  }
  void endBone(const std::string& bone) {
    // One key away from rest is enough to keep all keys of the bone. The keys are cleared in
    // either case, as the next bone uses the same channel.
    if (acts_) text_ += fmt::format("{}\"{}\": [{}]", text_.empty() ? "" : ",\n    ", bone, keys_);
    keys_.clear();
    acts_ = false;
  }
  std::string getText() const {
    // Begins with a comma because writeMove puts it behind the length. A channel in which no bone
    // acts leaves no trace.
    return text_.empty() ? "" : fmt::format(",\n   \"{}\": {{\n    {}}}", name_, text_);
  }

 private:
  const char* name_;
  std::string rest_;
  std::string text_;
  std::string keys_;
  bool acts_ = false;
};

}  // namespace

// The members are set in the order the class declares them: look_ takes over the argument first,
// and body_ and stance_ are then found with look_. Both are references, as is kit_, so the kit
// must outlive the figure.
Figure::Figure(const FigureKit& kit, Look look)
    : kit_(kit), look_(std::move(look)), body_(kit.getBody(look_)), stance_(body_["stand"][look_.stance]) {
  slots_.push_back({kGround, kGround});
  for (const Value& slot : body_["slots"].items()) {
    const std::string part = fillWords(slot[1].toText(), look_.words);
    if (!part.empty() && !kit.getPart(part, look_).empty()) slots_.push_back({slot[0].toText(), part});
  }
}

Figure::Stand Figure::getStand(const std::string& bone, const Value& pose) const {
  const bool isLeg = bone.starts_with("leg_") || bone.starts_with("shin_") || bone.starts_with("foot_");
  // Under a long robe legs turn half as far: 30 degrees become 15. This holds for stance and moves
  // alike, since both are read here.
  return {pose["x"].toReal(), pose["y"].toReal(), pose["r"].toReal() * (isLeg && look_.longRobe ? 0.5 : 1),
          pose["sx"].toReal(1), pose["sy"].toReal(1)};
}

// --- the skeleton ---

std::string Figure::writeBones() const {
  std::string text = fmt::format("  {{\"name\": \"{}\"{}}}", kGround,
                                 look_.floats ? fmt::format(", \"opacity\": {}", kGhostShadow) : "");
  for (const Value& bone : body_["bones"].items()) {
    const std::string& name = bone["name"].toText();
    const Stand stand = getStand(name, stance_[name]);
    const double build = look_.build[name].toReal(1);
    text += fmt::format(",\n  {{\"name\": \"{}\"", name);
    if (bone.has("parent")) text += fmt::format(", \"parent\": \"{}\"", bone["parent"].toText());
    const std::string x = shortNumber((bone["x"].toReal() + stand.x) * kUnit);
    // The kit counts y downwards, the skeleton upwards, hence the minus. A bone at 4, 2 with a
    // stance of 1, 0 lands at 12.5, -5.
    const std::string y = shortNumber(-(bone["y"].toReal() + stand.y) * kUnit);
    if (x != "0" || y != "0") text += fmt::format(", \"at\": [{}, {}]", x, y);
    const std::string turn = shortNumber(bone["r"].toReal() + stand.turn);
    if (turn != "0") text += fmt::format(", \"turn\": {}", turn);
    const std::string stretchX = ratio(stand.stretchX * build);
    const std::string stretchY = ratio(stand.stretchY * build);
    if (stretchX != "1" || stretchY != "1")
      text += fmt::format(", \"stretch\": [{}, {}]", stretchX, stretchY);
    text += "}";
  }
  return text;
}

std::string Figure::writeSlots() const {
  std::string text;
  for (const Slot& slot : slots_) {
    text += fmt::format("{}  [\"{}\", \"{}\"]", text.empty() ? "" : ",\n", slot.bone, slot.part);
  }
  return text;
}

Figure::Stand Figure::getStand(const std::string& bone, const Value& pose, bool adds) const {
  // A bone that the pose doesn't name keeps its stance. When the pose adds, offsets and turns are
  // summed but stretches multiplied: an x of 2 and 3 gives 5, a stretch of 1.2 and 0.5 gives 0.6.
  const Stand rest = getStand(bone, stance_[bone]);
  if (!pose.has(bone)) return rest;
  const Stand own = getStand(bone, pose[bone]);
  if (!adds) return own;
  return {rest.x + own.x, rest.y + own.y, rest.turn + own.turn, rest.stretchX * own.stretchX,
          rest.stretchY * own.stretchY};
}

std::string Figure::writeMove(const Value& move) const {
  const double length = move["time"].toReal();
  Value::List keys = move["keys"].items();
  // Closes the loop by repeating the first pose at the end: keys at 0 and 1 in a move of length 2
  // get a third at 2. A move that loops must have at least one key.
  if (move["loop"].toBool() && keys.back()["t"].toReal() < length) {
    keys.push_back(keys.front());
    keys.back().set("t", length);
  }
  Channel moves("move", "0, 0");
  Channel turns("turn", "0");
  Channel stretches("stretch", "1, 1");
  for (const Value& bone : body_["bones"].items()) {
    const std::string& name = bone["name"].toText();
    const Stand rest = getStand(name, stance_[name]);
    for (const Value& key : keys) {
      const Stand stand = getStand(name, key["pose"], move["add"].toBool());
      const double time = key["t"].toReal();
      // Measured from the stance, which writeBones has put into the bone already. The y is taken
      // the other way round to point upwards.
      moves.add(time,
                shortNumber((stand.x - rest.x) * kUnit) + ", " + shortNumber((rest.y - stand.y) * kUnit));
      turns.add(time, shortNumber(stand.turn - rest.turn));
      // Stretches are divided, not subtracted: from 1.2 at rest to 0.6 is 0.5. The stance must
      // therefore not stretch a bone to 0. The build is left out, as it is part of the bone's own
      // stretch.
      stretches.add(time,
                    ratio(stand.stretchX / rest.stretchX) + ", " + ratio(stand.stretchY / rest.stretchY));
    }
    for (Channel* channel : {&moves, &turns, &stretches}) channel->endBone(name);
  }
  std::string text = fmt::format("{{\"length\": {:g}", length);
  if (move.has("hit")) text += fmt::format(", \"events\": [[{:g}, \"hit\"]]", move["hit"].toReal());
  return text + moves.getText() + turns.getText() + stretches.getText() + "}";
}

void Figure::writeSkeleton(const std::string& path) const {
  Atlas atlas(kDensity);
  for (const Slot& slot : slots_) atlas.add(slot.part, Drawing(kit_.getPart(slot.part, look_)));
  atlas.write(path, static_cast<float>(kUnit));

  std::string moves;
  for (const auto& [name, move] : body_["moves"].fields()) {
    moves += fmt::format("{}  \"{}\": {}", moves.empty() ? "" : ",\n", name, writeMove(move));
  }
  // These names stand for another move, given by its name instead of keys. Each starts with a
  // comma, which relies on the body having at least one move of its own.
  for (const auto& [name, other] : kit_.getChoice()["moves"].fields()) {
    moves += fmt::format(",\n  \"{}\": \"{}\"", name, other.toText());
  }
  writeOutput(path + ".skel",
              fmt::format("{{\"bones\": [\n{}\n], \"slots\": [\n{}\n], \"animations\": {{\n{}\n}}}}\n",
                          writeBones(), writeSlots(), moves));
}

// --- the portrait ---

void Figure::writePortrait(const std::string& path) const {
  const Value& portrait = kit_.getChoice()["portrait"];
  const auto side = static_cast<int>(portrait["side"].toInt());
  const double density = portrait["density"].toReal(1);
  const double scale = portrait["scale"].toReal() * density;
  const engine::Affine unplaced = getPlace("nape");
  const Value& shown = portrait["bones"];
  const auto point = [&](const char* name) {
    // Points are given as shares of the side: 0.5 of a side of 200 at density 2 is pixel 200.
    return engine::Vec2{static_cast<float>(portrait[name][0].toReal() * side * density),
                        static_cast<float>(portrait[name][1].toReal() * side * density)};
  };
  const engine::Vec2 nape = point("nape");
  const auto zoom = static_cast<float>(scale);
  // Scales about the ground, then shifts so that the nape lands on its point. With the nape at x
  // 10, a zoom of 3 and the point at 90, the shift is 60, and 10 * 3 + 60 is 90.
  const engine::Affine frame{zoom, 0, 0, zoom, nape.x - unplaced.tx * zoom, nape.y - unplaced.ty * zoom};

  const int pixels = static_cast<int>(side * density);
  Canvas canvas(pixels, pixels);
  // Drawn in the order of the slots, so later parts cover earlier ones.
  for (const Slot& slot : slots_) {
    const auto& bones = shown.items();
    if (std::find(bones.begin(), bones.end(), Value(slot.bone)) == bones.end()) continue;
    canvas.draw(Drawing(kit_.getPart(slot.part, look_)), frame * getPlace(slot.bone));
  }
  if (look_.floats) {
    const engine::Vec2 flame = point("flame");
    // Placed by its point in the picture, not by a bone, and on top of everything else.
    canvas.draw(Drawing(kit_.getPart("mark-flame", look_)), {zoom, 0, 0, zoom, flame.x, flame.y});
  }
  writeOutput(path, engine::writePng(canvas.getImage()));
}

engine::Affine Figure::getPlace(const std::string& name) const {
  for (const Value& bone : body_["bones"].items()) {
    if (bone["name"].toText() != name) continue;
    const Stand stand = getStand(name, stance_[name]);
    const double angle = (bone["r"].toReal() + stand.turn) * std::numbers::pi / 180;
    const double build = look_.build[name].toReal(1);
    const double x = stand.stretchX * build;
    const double y = stand.stretchY * build;
    // The stretch works along the bone's own axes before the turn: at 90 degrees and a stretch of
    // 2 in x, the x axis becomes 0, 2.
    const engine::Affine own{
        static_cast<float>(std::cos(angle) * x),          static_cast<float>(std::sin(angle) * x),
        static_cast<float>(-std::sin(angle) * y),         static_cast<float>(std::cos(angle) * y),
        static_cast<float>(bone["x"].toReal() + stand.x), static_cast<float>(bone["y"].toReal() + stand.y)};
    // The parent stands on the left so that the bone's own place is applied first. Turn, stretch
    // and build of a parent thus reach its children. The parents must not form a ring.
    return bone.has("parent") ? getPlace(bone["parent"].toText()) * own : own;
  }
  return {};
}

/*
 * Builds skeleton data from parsed values and does the geometry for posing it. Reader fills in
 * areas, bones, slots, skins and animations in that order, since later parts look up earlier ones
 * by name, and then measure finds how far the pictures get. While playing, Timeline::apply sets
 * parts of a pose, and placeBones turns poses into transforms. Names that aren't found are logged,
 * and reading goes on.
 */
#include "engine/anim/SkeletonData.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Value.h"

namespace engine {
namespace {

// The keys under which an animation's file lists its timelines, by what they change.
constexpr std::pair<const char*, Timeline::Kind> kKinds[] = {{"move", Timeline::Kind::Move},
                                                             {"turn", Timeline::Kind::Turn},
                                                             {"stretch", Timeline::Kind::Stretch},
                                                             {"fade", Timeline::Kind::Fade}};

float number(const Value& value, double otherwise = 0) { return static_cast<float>(value.toReal(otherwise)); }

// Each missing number falls back on its own half of the default.
Vec2 pair(const Value& value, Vec2 otherwise) {
  return {number(value[0], otherwise.x), number(value[1], otherwise.y)};
}

// Used for one read and then dropped; it keeps only references to the name and the data, which
// must both outlive it.
class Reader {
 public:
  Reader(const std::string& name, SkeletonData& data) : name_(name), data_(data) {}

  void read(const Value& skeleton, const Value& atlas) {
    curve_ = curveNamed(skeleton["curve"].toText(), Curve::Both);
    // A floor above 0, because pictureRect divides by the density.
    data_.density = std::max(0.01F, number(atlas["density"], 1));
    for (const auto& [name, area] : atlas["areas"].fields()) readArea(name, area);
    for (const Value& bone : skeleton["bones"].items()) readBone(bone);
    for (const Value& slot : skeleton["slots"].items()) readSlot(slot);
    for (const auto& [name, pictures] : skeleton["skins"].fields()) readSkin(name, pictures);
    for (const auto& [name, animation] : skeleton["animations"].fields()) readAnimation(name, animation);
  }

 private:
  void complain(const char* what, const std::string& name) const {
    printError("The skeleton %s has no %s \"%s\"", name_, what, name);
  }

  void readArea(const std::string& name, const Value& area) {
    // The list holds x, y, width and height, then the pivot's x and y.
    data_.areas[name] = {{number(area[0]), number(area[1]), number(area[2]), number(area[3])},
                         {number(area[4]), number(area[5])}};
  }

  void readBone(const Value& bone) {
    const std::string& parent = bone["parent"].toText();
    // Only bones read so far are found, so a parent must stand before its children in the file.
    // placeBones relies on this order. A bone with an unknown parent becomes a root.
    const int above = parent.empty() ? -1 : data_.findBone(parent);
    if (above < 0 && !parent.empty()) complain("bone", parent);
    data_.bones.push_back({bone["name"].toText(),
                           above,
                           {.position = pair(bone["at"], {}),
                            .turn = number(bone["turn"]),
                            .stretch = pair(bone["stretch"], {1, 1}),
                            .opacity = number(bone["opacity"], 1)}});
  }

  // The result points into data_.areas, which is complete before the first slot is read. An empty
  // name means no picture and isn't logged.
  const SkeletonData::Area* findArea(const std::string& name) const {
    const auto found = data_.areas.find(name);
    if (found != data_.areas.end()) return &found->second;
    if (!name.empty()) complain("picture", name);
    return nullptr;
  }

  /// `[bone, picture]`, with "add" behind them for light.
  void readSlot(const Value& slot) {
    const int bone = data_.findBone(slot[0].toText());
    if (bone < 0) return complain("bone", slot[0].toText());
    data_.slots.push_back(
        {static_cast<std::size_t>(bone), findArea(slot[1].toText()), slot[2].toText() == "add"});
    // Added only for slots that were kept, so that both lists share their indices, which readSkin
    // depends on.
    pictures_.push_back(slot[1].toText());
  }

  void readSkin(const std::string& name, const Value& pictures) {
    // A skin is a full copy of the usual slots with some pictures swapped. It is keyed by the
    // usual picture's name, so two slots that show the same picture both change. A replacement
    // that isn't found leaves the slot without a picture.
    std::vector<SkeletonData::Slot> slots = data_.slots;
    for (std::size_t i = 0; i < slots.size(); ++i) {
      if (pictures.has(pictures_[i])) slots[i].picture = findArea(pictures[pictures_[i]].toText());
    }
    data_.skins[name] = std::move(slots);
  }

  void readAnimation(const std::string& name, const Value& value) {
    // Text in place of a record names another animation that plays under this name.
    if (value.isText()) {
      data_.aliases[name] = value.toText();
      return;
    }
    Animation& animation = data_.animations[name];
    animation.length = number(value["length"]);
    for (const auto& [key, kind] : kKinds) {
      for (const auto& [bone, keys] : value[key].fields()) readTimeline(animation, kind, bone, keys);
    }
    for (const Value& event : value["events"].items()) {
      animation.events.push_back({number(event[0]), event[1].toText()});
    }
  }

  /// Keys are `[time, value...]`, where a curve's name may follow.
  void readTimeline(Animation& animation, Timeline::Kind kind, const std::string& boneName,
                    const Value& keys) {
    const int bone = data_.findBone(boneName);
    if (bone < 0) return complain("bone", boneName);
    Timeline timeline{static_cast<std::size_t>(bone), kind, {}};
    for (const Value& key : keys.items()) {
      // In [0.5, 10, "in"] the last item sets the curve from this key to the next one. If it names
      // no curve, the skeleton's own default applies.
      const Value& last = key[key.size() - 1];
      timeline.keys.push_back(
          {number(key[0]), {number(key[1]), number(key[2])}, curveNamed(last.toText(), curve_)});
    }
    // Timeline::apply searches by time. Being stable, the sort keeps the file's order for keys at
    // the same moment, so a value can jump there: the later one counts from that moment on.
    std::stable_sort(timeline.keys.begin(), timeline.keys.end(),
                     [](const Timeline::Key& a, const Timeline::Key& b) { return a.time < b.time; });
    // A timeline without keys is left out, as apply reads the first key without asking.
    if (timeline.keys.empty()) return;
    // The latest key of all timelines; AnimationTrack::step takes the pose as still from there.
    animation.stillFrom = std::max(animation.stillFrom, timeline.keys.back().time);
    animation.timelines.push_back(std::move(timeline));
  }

  const std::string& name_;
  SkeletonData& data_;
  Curve curve_ = Curve::Both;
  std::vector<std::string> pictures_;  // of the slots
};

Rect unite(const Rect& a, const Rect& b) {
  // An empty first rectangle is the start of a union and must not pull the result towards (0, 0).
  if (a.width <= 0) return b;
  const float left = std::min(a.x, b.x);
  const float bottom = std::min(a.y, b.y);
  return {left, bottom, std::max(a.x + a.width, b.x + b.width) - left,
          std::max(a.y + a.height, b.y + b.height) - bottom};
}

Rect boundsOf(const SkeletonData& data, const std::vector<Pose>& poses) {
  std::vector<Affine> places;
  placeBones(data, poses, places);
  Rect bounds;
  for (const auto& slot : data.slots) {
    // Slots without a picture cover nothing.
    if (!slot.picture) continue;
    bounds = unite(bounds, places[slot.bone].bounds(pictureRect(*slot.picture, data.density)));
  }
  return bounds;
}

/// Looks at every animation at each of its keys, with some room for what happens between them.
void measure(SkeletonData& data) {
  std::vector<Pose> rest;
  for (const auto& bone : data.bones) rest.push_back(bone.rest);
  data.restBounds = boundsOf(data, rest);
  Rect reach = data.restBounds;
  for (const auto& [name, animation] : data.animations) {
    // Times of all timelines together, since a picture's place depends on several bones at once
    // and each must be posed at the same moment.
    std::set<float> times;
    for (const auto& timeline : animation.timelines) {
      for (const auto& key : timeline.keys) times.insert(key.time);
    }
    for (const float time : times) {
      // A fresh copy for each moment, so that nothing carries over from the one before.
      std::vector<Pose> poses = rest;
      for (const auto& timeline : animation.timelines) {
        timeline.apply(time, rest[timeline.bone], poses[timeline.bone]);
      }
      reach = unite(reach, boundsOf(data, poses));
    }
  }
  // Reach of 300 by 100 gets 20 more on every side. Skeleton::draw tests the result against the
  // visible area.
  const float room = (reach.width + reach.height) / 20;
  data.reach = {reach.x - room, reach.y - room, reach.width + 2 * room, reach.height + 2 * room};
}

}  // namespace

void Timeline::apply(float time, const Pose& rest, Pose& pose) const {
  // Finds the first key after time. Before the first key its value holds, and after the last key
  // that one's. Keys must be sorted, and there must be at least one.
  const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                     [](float moment, const Key& key) { return moment < key.time; });
  Vec2 value = next == keys.begin() ? next->value : (next - 1)->value;
  if (next != keys.begin() && next != keys.end()) {
    const Key& from = *(next - 1);
    // The key before is at or before time and the next is truly later, so the divisor is above 0.
    // With even keys of 10 at 0 and 30 at 2, a time of 0.5 is a quarter of the way and gives 15.
    const float way = applyCurve(from.curve, (time - from.time) / (next->time - from.time));
    value = from.value + (next->value - from.value) * way;
  }
  // Moves and turns add to the rest pose and stretches multiply it, while a fade replaces the
  // opacity at rest.
  switch (kind) {
    case Kind::Move:
      pose.position = rest.position + value;
      break;
    case Kind::Turn:
      pose.turn = rest.turn + value.x;
      break;
    case Kind::Stretch:
      pose.stretch = {rest.stretch.x * value.x, rest.stretch.y * value.y};
      break;
    case Kind::Fade:
      pose.opacity = value.x;
      break;
  }
}

const Animation* SkeletonData::findAnimation(std::string_view name) const {
  const auto alias = aliases.find(name);
  // An alias goes before an animation of the same name and is followed one step only. The pointer
  // leads into this data and lasts no longer than it.
  const auto found = animations.find(alias == aliases.end() ? name : alias->second);
  return found == animations.end() ? nullptr : &found->second;
}

int SkeletonData::findBone(std::string_view name) const {
  // Of bones with the same name, the first is found.
  const auto found =
      std::find_if(bones.begin(), bones.end(), [name](const Bone& bone) { return bone.name == name; });
  return found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
}

SkeletonDataPtr readSkeleton(const std::string& name, const Value& skeleton, const Value& atlas,
                             TexturePtr texture) {
  // Filled in place and then shared, because slots point into the areas of this very object; a
  // copy's slots would still point at the original.
  const auto data = std::make_shared<SkeletonData>();
  data->texture = std::move(texture);
  Reader(name, *data).read(skeleton, atlas);
  measure(*data);
  return data;
}

void placeBones(const SkeletonData& data, const std::vector<Pose>& poses, std::vector<Affine>& places) {
  places.resize(poses.size());
  for (std::size_t i = 0; i < poses.size(); ++i) {
    const Pose& pose = poses[i];
    // Turns are clockwise, the mathematical angle is not, hence the minus.
    const float angle = -pose.turn * std::numbers::pi_v<float> / 180;
    const float cosine = angle == 0 ? 1 : std::cos(angle);  // most bones don't turn
    const float sine = angle == 0 ? 0 : std::sin(angle);
    // Stretches along the bone's own axes first, then turns, then moves.
    const Affine own{cosine * pose.stretch.x, sine * pose.stretch.x, -sine * pose.stretch.y,
                     cosine * pose.stretch.y, pose.position.x,       pose.position.y};
    const int parent = data.bones[i].parent;
    // The parent's place is already worked out, as its index is lower. Position, turn and stretch
    // pass down to children this way; opacity does not.
    places[i] = parent < 0 ? own : places[static_cast<std::size_t>(parent)] * own;
  }
}

Rect pictureRect(const SkeletonData::Area& picture, float density) {
  // The pivot lands on the bone's origin. Its y counts down from the picture's top while the
  // result's y goes up: a height of 100, a pivot y of 20 and a density of 2 put the bottom at -40
  // and the top at 10.
  return {-picture.pivot.x / density, (picture.pivot.y - picture.area.height) / density,
          picture.area.width / density, picture.area.height / density};
}

}  // namespace engine

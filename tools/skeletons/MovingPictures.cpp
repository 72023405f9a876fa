/*
 * Makes a skeleton of each drawing listed in pictures.json, with a bone, a slot and a picture for
 * every group. MovingPictures finds the entry, its kind and its drawing and hands them to a
 * Writing, which gathers everything in a SkeletonFile and an Atlas. Groups go in first, then
 * animations, and the files are written last, since write() puts out what has been gathered until
 * then.
 */
#include "MovingPictures.h"

#include "Atlas.h"
#include "KitFiles.h"
#include "Recolor.h"
#include "SkeletonFile.h"
#include "engine/core/Guard.h"

using engine::Value;

namespace {

/// Calls for every key, again and again until the animation's end.
template <class Function>
void forEachKey(const Value& keys, double every, double length, Function function) {
  // Without a repeat the step is the whole length, which makes one round.
  const double step = every > 0 ? every : length;
  // The small margin keeps rounding errors in the sum from starting one more round at the very
  // end. A length of 0 gives no keys at all.
  for (double start = 0; start < length - 0.001; start += step) {
    // Later rounds leave out their first key, which would fall on the last of the round before:
    // keys at 0, 0.25 and 0.5 with a repeat of 0.5 and a length of 1 come at 0, 0.25, 0.5, 0.75
    // and 1.
    for (std::size_t i = start > 0 ? 1 : 0; i < keys.size(); ++i) {
      // The curve stands last in a key, after as many numbers as the channel needs; an empty one
      // is not written.
      function(start + keys[i][0].toReal(), keys[i], keys[i][keys[i].size() - 1].toText());
    }
  }
}

void addKeys(Movement& movement, const Value& part, double length) {
  const double every = part["every"].toReal();
  forEachKey(part["move"], every, length, [&](double time, const Value& key, const std::string& curve) {
    movement.move(time, key[1].toReal(), key[2].toReal(), curve);
  });
  forEachKey(part["turn"], every, length, [&](double time, const Value& key, const std::string& curve) {
    movement.turn(time, key[1].toReal(), curve);
  });
  forEachKey(part["stretch"], every, length, [&](double time, const Value& key, const std::string& curve) {
    movement.stretch(time, key[1].toReal(), key[2].toReal(), curve);
  });
  forEachKey(part["opacity"], every, length, [&](double time, const Value& key, const std::string& curve) {
    movement.fade(time, key[1].toReal(), curve);
  });
}

/// One picture on its way into a skeleton. What it doesn't say itself, its kind does.
class Writing {
 public:
  // get() needs picture_ and kind_, and file_ and atlas_ need scale_, so the order of declaration
  // must stay. Picture and kind are only referred to and must outlive this object.
  Writing(const Value& picture, const Value& kind, std::string svg)
      : picture_(picture),
        kind_(kind),
        svg_(std::move(svg)),
        scale_(get("scale").toReal(1)),
        file_(scale_),
        atlas_(static_cast<float>(scale_ * kDensity)) {}

  void addGroups() {
    // Groups that ride on others come after them.
    for (const bool rides : {false, true}) {
      for (const Value& name : get("groups").items()) {
        const std::string& group = name.toText();
        const std::string& carrier = get(group, "on").toText();
        // The first pass takes groups without a carrier, the second the rest. A group that rides
        // on a rider must therefore stand after it in "groups".
        if (carrier.empty() == rides) continue;
        const Value& pivot = get(group, "pivot");
        // Bones lie relative to their carrier: a pivot at 40, 30 on a carrier with its pivot at
        // 30, 50 gives 10, -20. Without a carrier the drawing's "point" is the origin.
        const Value& base = rides ? get(carrier, "pivot") : get("point");
        file_.addBone(group, carrier,
                      {pivot[0].toReal() - base[0].toReal(), pivot[1].toReal() - base[1].toReal()},
                      get(group, "hidden").toBool() ? 0 : 1);
      }
    }
    // Slots follow the order of "groups" alone, whatever rides on what.
    for (const Value& name : get("groups").items()) {
      const std::string& group = name.toText();
      file_.addSlot(group, group);
      addPicture(group, group, svg_);
    }
    for (const auto& [skin, paint] : get("skins").fields()) addSkin(skin, paint);
  }

  void addAnimations() {
    const Value& animations = get("animations");
    for (const auto& [name, animation] : animations.fields()) {
      // A text names another animation that is played under this name.
      if (animation.isText()) {
        file_.addAlias(name, animation.toText());
      } else if (const Value& ranks = get("ranks"); ranks.isRecord()) {
        // Each rank gets an animation of its own, "open-2" for "open" and rank "2", which differs
        // only in the groups it shows.
        for (const auto& [rank, shown] : ranks.fields())
          file_.addAnimation(name + "-" + rank, move(animation, shown));
      } else {
        file_.addAnimation(name, move(animation, {}));
      }
    }
    // Without a table of animations the picture itself is read as the only one, with its own parts
    // and length.
    if (!animations.isRecord()) {
      file_.addAnimation(picture_.has("animation") ? picture_["animation"].toText() : "animation",
                         move(picture_, {}));
    }
    // No keys and no length: the bones stay at rest and hidden groups stay hidden.
    if (picture_.has("still")) file_.addAnimation(picture_["still"].toText(), Movement(0, scale_));
  }

  void write(const std::string& path) const {
    file_.write(path);
    atlas_.write(path, static_cast<float>(scale_));
  }

 private:
  static constexpr double kDensity = 2;  // pixels to a unit of the skeleton

  // A field of the picture replaces that of its kind as a whole, lists are not merged.
  const Value& get(const char* field) const { return picture_.has(field) ? picture_[field] : kind_[field]; }
  const Value& get(const std::string& group, const char* field) const {
    const Value& own = picture_["parts"][group];
    // Falls back field by field, so a picture can give a group another pivot and keep the carrier
    // from its kind.
    return own.has(field) ? own[field] : kind_["parts"][group][field];
  }

  void addPicture(const std::string& name, const std::string& group, const std::string& svg) {
    const Value& pivot = get(group, "pivot");
    atlas_.add(name, Drawing(svg, group,
                             {static_cast<float>(pivot[0].toReal()), static_cast<float>(pivot[1].toReal())}));
  }

  /// The same groups in other colours.
  void addSkin(const std::string& skin, const Value& paint) {
    std::map<std::string, std::string> colors;
    for (const auto& [old, color] : paint.fields()) colors[old] = color.toText();
    // Starts from the drawing's first colours each time, so skins don't build on one another.
    const std::string svg = recolor(svg_, colors);
    std::map<std::string, std::string> pictures;
    for (const Value& name : get("groups").items()) {
      const std::string& group = name.toText();
      pictures[group] = group + "-" + skin;
      addPicture(pictures[group], group, svg);
    }
    file_.addSkin(skin, pictures);
  }

  /// The groups of `shown` are hidden in others.
  Movement move(const Value& animation, const Value& shown) const {
    const double length = animation["length"].toReal(get("length").toReal(1));
    Movement movement(length, scale_);
    for (const Value& name : get("groups").items()) {
      const std::string& group = name.toText();
      const Value& own = animation["parts"][group];
      // One movement of its own is enough to drop all those of the kind: a group with its own
      // "turn" loses the kind's "move" too.
      const bool isOwn = own.has("move") || own.has("turn") || own.has("stretch") || own.has("opacity");
      addKeys(movement, isOwn ? own : kind_["parts"][group], length);
      for (const Value& each : shown.items()) {
        // Overrides the opacity 0 that addGroups gave to a hidden group.
        if (each.toText() == group) movement.fade(0, 1);
      }
      movement.endBone(group);
    }
    return movement;
  }

  const Value& picture_;
  const Value& kind_;
  std::string svg_;
  double scale_;
  SkeletonFile file_;
  Atlas atlas_;
};

}  // namespace

MovingPictures::MovingPictures(std::string folder)
    : folder_(std::move(folder)), pictures_(readJsonInput(folder_ + "/pictures.json")) {}

std::vector<std::string> MovingPictures::getPaths() const {
  std::vector<std::string> paths;
  for (const auto& [path, picture] : pictures_["skeletons"].fields()) paths.push_back(path);
  return paths;
}

void MovingPictures::write(const std::string& path, const std::string& result) const {
  // The picture's path in the table is also the folder of its result, and its kind and drawing are
  // looked up by the names it gives.
  const Value& picture = pictures_["skeletons"][path];
  Writing writing(picture, pictures_["kinds"][picture["kind"].toText()],
                  readInput(folder_ + "/" + picture["drawing"].toText() + ".svg"));
  writing.addGroups();
  writing.addAnimations();
  writing.write(result + "/" + path + "/skeleton");
}

#include "MovingPictures.h"

#include "Atlas.h"
#include "KitFiles.h"
#include "SkeletonFile.h"
#include "engine/core/Guard.h"

using engine::Value;

namespace {

/// Calls for every key, again and again until the animation's end.
template <class Function>
void forEachKey(const Value& keys, double every, double length, Function function) {
  const double step = every > 0 ? every : length;
  for (double start = 0; start < length - 0.001; start += step) {
    for (std::size_t i = start > 0 ? 1 : 0; i < keys.size(); ++i) {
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

}  // namespace

MovingPictures::MovingPictures(std::string folder)
    : folder_(std::move(folder)), pictures_(readJsonInput(folder_ + "/pictures.json")) {}

std::vector<std::string> MovingPictures::getPaths() const {
  std::vector<std::string> paths;
  for (const auto& [path, picture] : pictures_["skeletons"].fields()) paths.push_back(path);
  return paths;
}

void MovingPictures::write(const std::string& path, const std::string& result) const {
  const Value& picture = pictures_["skeletons"][path];
  const Value& kind = pictures_["kinds"][picture["kind"].toText()];
  const std::string svg = readInput(folder_ + "/" + picture["drawing"].toText() + ".svg");
  const double scale = kind["scale"].toReal(1);
  const double length = picture["length"].toReal(kind["length"].toReal(1));
  constexpr double kDensity = 2;  // pixels to a unit of the skeleton

  SkeletonFile file(scale);
  Atlas atlas(static_cast<float>(scale * kDensity));
  Movement movement(length, scale);
  const auto& groups = picture.has("groups") ? picture["groups"].items() : kind["groups"].items();
  const auto get = [&](const std::string& group, const char* field) -> const Value& {
    const Value& own = picture["parts"][group];
    return own.has(field) ? own[field] : kind["parts"][group][field];
  };
  // Groups that ride on others come after them.
  for (const bool rides : {false, true}) {
    for (const Value& name : groups) {
      const std::string& group = name.toText();
      const std::string& carrier = get(group, "on").toText();
      if (carrier.empty() == rides) continue;
      const Value& pivot = get(group, "pivot");
      const Value& base = rides ? get(carrier, "pivot") : kind["point"];
      file.addBone(group, carrier,
                   {pivot[0].toReal() - base[0].toReal(), pivot[1].toReal() - base[1].toReal()});
      const Value& own = picture["parts"][group];
      addKeys(movement, own.has("move") || own.has("turn") || own.has("stretch") ? own : kind["parts"][group],
              length);
      movement.endBone(group);
    }
  }
  for (const Value& name : groups) {
    const std::string& group = name.toText();
    const Value& pivot = get(group, "pivot");
    file.addSlot(group, group);
    atlas.add(group, Drawing(svg, group,
                             {static_cast<float>(pivot[0].toReal()), static_cast<float>(pivot[1].toReal())}));
  }
  file.addAnimation(picture.has("animation") ? picture["animation"].toText() : "animation", movement);
  if (picture.has("still")) file.addAnimation(picture["still"].toText(), Movement(0, scale));
  const std::string target = result + "/" + path + "/skeleton";
  file.write(target);
  atlas.write(target, static_cast<float>(scale));
}

/*
 * Turns the effects described in JSON into skeletons, each with an atlas of recoloured pictures.
 * getJobs() lists what to make, and write() handles one job, adding its animations one by one to a
 * shared Writing. Within an animation, layers behind come first, then the ground, then layers in
 * front, since bones are numbered from back to front. Animations of one skeleton reuse bones and
 * pictures where picture, place and order allow it.
 */
#include "EffectKit.h"

#include <fmt/format.h>

#include <algorithm>

#include "Atlas.h"
#include "KitFiles.h"
#include "Recolor.h"
#include "SkeletonFile.h"
#include "engine/core/Guard.h"

using engine::Value;

namespace {

constexpr float kDensity = 1.5F;  // pixels to a unit of the kit

bool isAroundFigure(const Value& effect) {
  const std::string& group = effect["group"].toText();
  return group == "skill" || group == "battle" || group == "state";
}

/// The curve that stands behind the values of a key, if there is one.
const std::string& curveOf(const Value& key) { return key[key.size() - 1].toText(); }

/// When a picture comes and goes: it shows from `start` to `end`, by the opacities in between.
void addFades(Movement& movement, const Value& opacities, double start, double end) {
  // A late picture is hidden from 0 until its start. Without opacities it shows fully at once;
  // otherwise the last opacity holds until the end, so that key's own curve is not read.
  constexpr const char* kHold = "hold";
  if (start > 0) movement.fade(0, 0, kHold);
  if (opacities.size() == 0) movement.fade(start, 1, kHold);
  for (std::size_t i = 0; i < opacities.size(); ++i) {
    const Value& key = opacities[i];
    const bool isLast = i + 1 == opacities.size();
    movement.fade(start + key[0].toReal(), key[1].toReal(), isLast ? kHold : curveOf(key));
  }
  constexpr double kMoment = 0.001;  // after a last key at the end
  movement.fade(end + kMoment, 0);
}

}  // namespace

// What one skeleton gathers while its animations are added. `bones`, `placed` and `grounds` last
// for the whole skeleton, while `movement`, `last` and `raised` are set anew for each animation.
struct EffectKit::Writing {
  SkeletonFile file;
  Atlas atlas;
  Layers layers;
  double unit;
  Movement movement;
  // Counts on through all animations, so that numbers in bone names don't repeat and a later bone
  // has a higher one.
  int bones = 0;
  int last = 0;                                    // the front bone of the animation so far
  std::map<std::string, std::vector<int>> placed;  // by picture and place, the numbers of their bones
  double raised = 0;                               // how far the effect stands above its place
  std::map<std::string, std::string> grounds;      // by drawing and size, the name of the picture
};

EffectKit::EffectKit(const std::string& folder)
    : effects_(readJsonInput(folder + "/effects.json")),
      skeletons_(readJsonInput(folder + "/skeletons.json")),
      parts_(readParts(folder + "/parts")),
      grounds_(readParts(folder + "/ground")) {
  // Words are parts as well.
  for (auto& [name, word] : readParts(folder + "/words")) parts_["words/" + name] = std::move(word);
}

// A choice is either the effect's name itself or a record that names it under `effect`.
const Value& EffectKit::getEffect(const Value& choice) const {
  const std::string& name = choice.isText() ? choice.toText() : choice["effect"].toText();
  if (!effects_["effects"].has(name)) throw engine::Error("there is no effect \"" + name + "\"");
  return effects_["effects"][name];
}

double EffectKit::getUnit(const Value& effect) const {
  if (isAroundFigure(effect)) return 2.5;  // as figures are
  return effect["group"].toText() == "gain" && effect["on"].toText() == "ground" ? 1.25 : 1;
}

std::vector<EffectKit::Job> EffectKit::getJobs() const {
  std::vector<Job> jobs;
  for (const auto& [path, choice] : skeletons_.fields()) {
    // A single choice is wrapped as the one animation called `animation`; any other record already
    // maps animation names to choices.
    const bool isOne = choice.isText() || choice.has("effect") || choice.has("on");
    jobs.push_back({path, isOne ? Value::record({{"animation", choice}}) : choice, Layers::All});
  }
  for (const auto& [name, effect] : effects_["effects"].fields()) {
    if (!isAroundFigure(effect)) continue;
    const Value animations = Value::record({{"animation", name}});
    jobs.push_back({"battle/skill/" + name, animations, Layers::Front});
    // One layer behind is enough for a second skeleton, which takes all such layers; the break
    // keeps it from being listed twice.
    for (const Value& layer : effect["layers"].items()) {
      if (!layer["behind"].toBool()) continue;
      jobs.push_back({"battle/skill/" + name + "-under", animations, Layers::Behind});
      break;
    }
  }
  return jobs;
}

void EffectKit::write(const Job& job, const std::string& folder) const {
  // The first animation decides the unit for the whole skeleton, so a job needs at least one, and
  // the others are measured in the same unit.
  const Value& first = job.animations.fields().begin()->second;
  const double unit = first.has("on") ? 1 : getUnit(getEffect(first));
  // The empty movement only fills the place; addEffect() sets a new one before any key is added.
  Writing writing{SkeletonFile(unit, "out"), Atlas(kDensity), job.layers, unit, Movement(0, unit)};
  for (const auto& [name, choice] : job.animations.fields()) addEffect(writing, name, choice);
  const std::string path = folder + "/" + job.path + "/skeleton";
  writing.file.write(path);
  // The atlas gets the same unit as the skeleton: at 1.5 pixels to a unit of the kit and a unit of
  // 2.5, it states a density of 0.6.
  writing.atlas.write(path, static_cast<float>(unit));
}

// Pairs the slots with the tone's colours by position, so both lists must keep the same order. The
// result tells recolor() which colour replaces which.
std::map<std::string, std::string> EffectKit::getColors(const std::string& tone) const {
  std::map<std::string, std::string> colors;
  const Value& tones = effects_["colours"][tone];
  for (std::size_t i = 0; i < tones.size(); ++i) colors[effects_["slots"][i].toText()] = tones[i].toText();
  return colors;
}

void EffectKit::addEffect(Writing& writing, const std::string& name, const Value& choice) const {
  // A ground without an effect still needs an animation to stand in, so it gets one of length 1
  // that has no layers.
  const bool isStill = choice.has("on") && !choice.has("effect");
  static const Value still = Value::record({{"length", 1}});
  const Value& effect = isStill ? still : getEffect(choice);
  // The choice's colour goes before the effect's own; a layer that names a colour overrides both
  // in addLayer().
  const std::string& color = choice.has("colour") ? choice["colour"].toText() : effect["colour"].toText();
  writing.movement = Movement(effect["length"].toReal(), writing.unit);
  writing.movement.setEvent(effect["hit"].toReal(), choice.has("event") ? choice["event"].toText() : "hit");
  writing.raised = choice["raised"].toReal();
  // Each animation starts again at the back, so that it may use the bones of earlier ones.
  writing.last = 0;
  for (const bool isBehind : {true, false}) {
    if (!isBehind && choice.has("on")) addGround(writing, choice);
    // Front skips the pass for layers behind, Behind skips the one for layers in front, and All
    // runs both. The ground is added before this check, between the two passes.
    if (writing.layers == (isBehind ? Layers::Front : Layers::Behind)) continue;
    for (const Value& layer : effect["layers"].items()) {
      if (layer["behind"].toBool() == isBehind) addLayer(writing, effect, layer, color);
    }
  }
  writing.file.addAnimation(name, writing.movement);
}

void EffectKit::addGround(Writing& writing, const Value& choice) const {
  const std::string& picture = choice["on"].toText();
  const auto drawing = grounds_.find(picture);
  if (drawing == grounds_.end()) throw engine::Error("there is no ground \"" + picture + "\"");
  const std::string bone = fmt::format("{}{}", picture, ++writing.bones);
  // Moves the front up to the ground's bone, so that layers added after it get bones with higher
  // numbers and stand before it.
  writing.last = writing.bones;
  std::string svg = drawing->second;
  constexpr std::string_view kText = "{text}";
  if (const std::size_t place = svg.find(kText); place != std::string::npos) {
    svg.replace(place, kText.size(), choice["text"].toText());
  }
  std::map<std::string, std::string> paint = getColors(choice["colour"].toText());
  // Single colours of the choice override those of its tone.
  for (const auto& [old, color] : choice["paint"].fields()) paint[old] = color.toText();
  svg = recolor(svg, paint);
  // Drawn in the size in which it is shown, or as much finer as layouts enlarge it.
  const double fine = choice["fine"].toReal(1);
  // With `size` 1 and `fine` 2 the picture is drawn at 2 and its bone shrinks it by 1/2, so it
  // looks as large but has twice the pixels each way.
  const double size = choice["size"].toReal(1) * fine;
  // The key holds the finished drawing, with text and colours filled in, so only identical grounds
  // share a picture. It bears the name of the first bone that used it.
  const auto [ground, isNew] = writing.grounds.try_emplace(fmt::format("{:g} {}", size, svg), bone);
  writing.file.addBone(bone, "", {.stretchX = 1 / fine, .stretchY = 1 / fine}, 0);
  writing.file.addSlot(bone, ground->second);
  if (isNew) writing.atlas.add(ground->second, Drawing::onItsFoot(svg, static_cast<float>(size)));
  writing.movement.fade(0, 1);
  writing.movement.endBone(bone);
}

// Finds a bone for a picture at a place, or adds one, and answers with the name of the bone that
// moves. `place` holds x, y, turn and the two stretches, which are 1 if left out; its sixth value,
// a delay, is read by addLayer().
std::string EffectKit::placePicture(Writing& writing, const Value& layer, const Value& place,
                                    const std::string& picture) const {
  const Stand stand{place[0].toReal(), place[1].toReal() - writing.raised, place[2].toReal(),
                    place[3].toReal(1), place[4].toReal(1)};
  const bool isLight = layer["add"].toBool();
  std::vector<int>& placed = writing.placed[fmt::format("{} {} {} {} {} {} {}", picture, isLight, stand.x,
                                                        stand.y, stand.turn, stand.stretchX, stand.stretchY)];
  // Numbers are appended as they grow, so the list is sorted and can be searched. Only a bone in
  // front of the last one used will do, or the layers would change their order. With bones 2 and 5
  // placed and 2 used last, 5 is taken; after 5 a new one is made. So no bone serves twice in one
  // animation.
  const auto next = std::upper_bound(placed.begin(), placed.end(), writing.last);
  const bool isNew = next == placed.end();
  writing.last = isNew ? ++writing.bones : *next;
  const std::string ground = fmt::format("{}{}", layer["part"].toText(), writing.last);
  const std::string bone = ground + "-moving";
  if (isNew) {
    placed.push_back(writing.last);
    // The outer bone holds the place and the inner one the movement. That way the keys are
    // relative to the place, and other animations can move the same bone differently.
    writing.file.addBone(ground, "", stand);
    writing.file.addBone(bone, ground, {}, 0);
    writing.file.addSlot(bone, picture, isLight);
  }
  return bone;
}

void EffectKit::addLayer(Writing& writing, const Value& effect, const Value& layer,
                         const std::string& color) const {
  const std::string& part = layer["part"].toText();
  const std::string& tone = layer.has("colour") ? layer["colour"].toText() : color;
  const std::string picture = part + "-" + tone;
  const auto drawing = parts_.find(part);
  if (drawing == parts_.end()) throw engine::Error("there is no part \"" + part + "\"");
  // The name covers part and tone, so repeated layers and animations share one picture: the atlas
  // keeps the first drawing of a name.
  writing.atlas.add(picture, recolor(drawing->second, getColors(tone)));

  const double length = effect["length"].toReal();
  for (const Value& place : layer["place"].items()) {
    const double start = layer["start"].toReal() + place[5].toReal();
    const double end = start + layer["length"].toReal();
    // What a loop leaves unfinished goes on at its beginning, on a bone of its own.
    const bool goesOn = effect["loop"].toBool() && end > length;
    // In a loop of length 2, a picture from 1.5 to 2.5 runs once as it is and once from -0.5 to
    // 0.5, which shows its second half at the beginning.
    for (const double shift : {0.0, length}) {
      if (shift > 0 && !goesOn) continue;
      const std::string bone = placePicture(writing, layer, place, picture);
      Movement& movement = writing.movement;
      const double begin = start - shift;
      for (const Value& key : layer["move"].items())
        movement.move(begin + key[0].toReal(), key[1].toReal(), key[2].toReal(), curveOf(key));
      for (const Value& key : layer["turn"].items())
        movement.turn(begin + key[0].toReal(), key[1].toReal(), curveOf(key));
      for (const Value& key : layer["stretch"].items())
        movement.stretch(begin + key[0].toReal(), key[1].toReal(), key[2].toReal(), curveOf(key));
      addFades(movement, layer["opacity"], begin, end - shift);
      // The keys above name no bone; they gather in the movement until this call assigns them, so
      // it must follow the last key of each bone.
      movement.endBone(bone);
    }
  }
}

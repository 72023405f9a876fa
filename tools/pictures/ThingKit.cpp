/*
 * Draws items, skills, companions and signs as SVG in a box of 64 units, with the share of a cell
 * that they fill. draw picks the way by the look's first word. Plain motifs get their slot colours
 * replaced; framed pictures go through stack, where drawLayer paints the layers listed in kit.json
 * with what a Filling holds, and chooseColor finds colours by race and quality. A first word that
 * fits nothing gives an empty Thing, on which Painter tries something else. The kit is read at
 * construction, portraits only when drawn.
 */
#include "ThingKit.h"

#include <fmt/format.h>

#include <algorithm>

#include "KitFiles.h"
#include "Recolor.h"
#include "Svg.h"
#include "data/tables/TableFile.h"

using engine::Value;

namespace {

constexpr double kBox = 64;
// Indexed by the race of a companion's traits without a check, so that must be 0 to 4; 0 and 1
// mean the same.
constexpr const char* kRaces[] = {"spirit", "spirit", "demon", "ghost", "monster"};
constexpr const char* kQualities[] = {"white", "white", "green", "blue", "purple", "orange", "red", "golden"};

// Numbers out of range are cut to the ends: -1 gives white and 9 gives golden.
std::string qualityName(int quality) { return kQualities[std::clamp(quality, 0, 7)]; }

/// How much of its cell a thing fills.
constexpr double kThingShare = 0.68;
// Painter falls back on these shares only where the folder's rule has no ground and no share of
// its own.
constexpr double kDressShare = 0.76;
constexpr double kPackageShare = 0.78;
constexpr double kCardShare = 0.84;
constexpr double kWhole = 1;

/// The natural colours of the motifs; an empty one is that of the drawing.
std::map<std::string, Value> readColors(const std::string& path, const Value& slots) {
  const std::string text = readInput(path);
  TableFile table(text);
  std::map<std::string, Value> colors;
  std::vector<std::string_view> cells;
  while (table.nextRow(cells)) {
    Value& palette = colors[std::string(cells[0])];
    std::size_t cell = 2;
    // Cell 0 is the name, cell 1 is passed over, and cells 2 to 5 hold these slots; a shorter row
    // makes at throw. drawMotif reads the palette by position, so the kit's slots must come in
    // this order too.
    for (const char* slot : {"a", "b", "c", "m"}) {
      const std::string_view color = cells.at(cell++);
      palette.add(color.empty() ? slots[slot] : Value(color));
    }
  }
  return colors;
}

std::string find(const std::map<std::string, std::string>& drawings, const std::string& name) {
  const auto drawing = drawings.find(name);
  return drawing == drawings.end() ? std::string() : drawing->second;
}

}  // namespace

// colors_ is made from kit_, so the class must declare kit_ first: members are initialised in the
// order of their declaration.
ThingKit::ThingKit(const std::string& folder, std::string portraits, const Cast& cast)
    : kit_(readJsonInput(folder + "/kit.json")),
      motifs_(readParts(folder + "/motifs")),
      colors_(readColors(folder + "/motifs.csv", kit_["slots"])),
      dress_(readParts(folder + "/dress")),
      skills_(readParts(folder + "/skills")),
      states_(readParts(folder + "/states")),
      treasures_(readParts(folder + "/treasures")),
      portraits_(std::move(portraits)),
      cast_(cast) {}

Thing ThingKit::draw(const LookWords& look, int quality) const {
  if (look.empty()) return {};
  const std::string& first = look[0];
  const std::string second = look.size() > 1 ? look[1] : "";
  if (first.starts_with("companion-")) return drawCompanion(look);
  if (first.starts_with("talisman-")) {
    return {stack(first, {.treasure = find(treasures_, second), .quality = qualityName(quality)}),
            kCardShare};
  }
  // The quality comes from the look here, not from the order.
  if (first == "ring") return {stack(first, {.quality = second}), kWhole};
  if (first == "resonance" && look.size() > 3) {
    const svg::Letters letters{30, "#FBF4E4", ""};
    return {stack(first, {.sign = svg::page({kBox, kBox}, svg::write(look[2], {kBox / 2, kBox / 2}, letters)),
                          .race = second,
                          .dots = Value(look[3]).toNumber().toInt<int>()}),
            kWhole};
  }
  if (first.find('+') != std::string::npos) return drawPackage(look, kit_["palettes"][second]);
  if (kit_["elements"].has(first)) return {drawSkill(look), kWhole};
  if (treasures_.contains(first)) return {find(treasures_, first), kThingShare};
  if (dress_.contains(first)) {
    std::map<std::string, std::string> colors;
    int place = 0;
    for (const auto& [slot, color] : kit_["slots"].fields()) {
      colors[color.toText()] = kit_["dress"][second][place++].toText();
    }
    return {recolor(find(dress_, first), colors), kDressShare};
  }
  if (!motifs_.contains(first)) return {};
  const Value::List& boxes = kit_["boxes"].items();
  // Motifs that are no boxes end here; the rest go into the layers of a chest.
  if (std::find(boxes.begin(), boxes.end(), Value(first)) == boxes.end())
    return {drawMotif(first, kit_["palettes"][second]), kThingShare};
  constexpr int kShining = 4;  // from purple upwards
  // The quality colours the box only if the look names no palette and the quality is above 0.
  const Value& palette =
      second.empty() && quality > 0 ? kit_["box"][qualityName(quality)] : kit_["palettes"][second];
  return {stack(quality >= kShining ? "chest-shining" : "chest", {.motif = drawMotif(first, palette)}),
          kPackageShare};
}

Thing ThingKit::drawState(const std::string& name) const { return {find(states_, name), kWhole}; }

std::string ThingKit::drawMotif(const std::string& name, const Value& palette) const {
  const auto natural = colors_.find(name);
  // A given palette goes first, then the motif's natural one. With neither, nothing is replaced
  // and the drawing keeps its colours.
  const Value& chosen = palette.size() > 0 || natural == colors_.end() ? palette : natural->second;
  std::map<std::string, std::string> colors;
  int place = 0;
  for (const auto& [slot, color] : kit_["slots"].fields()) {
    if (chosen.size() > 0) colors[color.toText()] = chosen[place].toText();
    ++place;
  }
  return recolor(find(motifs_, name), colors);
}

std::string ThingKit::drawSkill(const LookWords& look) const {
  const Value& element = kit_["elements"][look[0]];
  std::map<std::string, std::string> colors;
  for (const auto& [slot, color] : element.fields()) {
    colors[kit_["slots"][slot].toText()] = color.toText();
  }
  // The effect shrinks to 44.8 units and so covers 9.2 to 54, which leaves an edge of the ground
  // free round it.
  constexpr float kCorner = 9.2F;
  constexpr double kScale = 0.7;
  const std::string effect = look.size() > 1 ? find(skills_, look[1]) : "";
  const std::string mark = look.size() > 2 ? find(skills_, "mark-" + look[2]) : "";
  // The ground must exist, as svg::place throws on an empty drawing, while an unknown effect or
  // mark is just left out.
  std::string content = svg::place(find(skills_, "ground-" + look[0]), {}, 1);
  if (!effect.empty()) content += svg::place(recolor(effect, colors), {kCorner, kCorner}, kScale);
  if (!mark.empty()) content += svg::place(mark, {}, 1);
  return svg::page({kBox, kBox}, content);
}

Thing ThingKit::drawCompanion(const LookWords& look) const {
  const std::string& model = look.at(1);
  const Traits traits = cast_.getTraits(model);
  const std::string layers = look[0];
  // drawLayer reads the face from the result folder, so it has to be there before this runs.
  return {stack(layers, {.portrait = portraits_ + "/" + model + "@2x.png",
                         .race = kRaces[traits.race],
                         .dots = traits.rarity}),
          kCardShare};
}

Thing ThingKit::drawPackage(const LookWords& look, const Value& palette) const {
  // In "bag+coin", the bag takes the palette, and the coin, given an empty one, its natural
  // colours.
  const std::size_t plus = look[0].find('+');
  return {stack("package", {.motif = drawMotif(look[0].substr(0, plus), palette),
                            .sign = drawMotif(look[0].substr(plus + 1), {})}),
          kPackageShare};
}

// The thing's own share is not used: the layers of the ground say how large it stands.
std::string ThingKit::mount(const std::string& ground, const Thing& thing) const {
  return stack(ground, {.motif = thing.svg});
}

Thing ThingKit::drawSign(const std::string& letters, int quality) const {
  const svg::Letters style{36, getColor("quality." + qualityName(quality) + ".text"), "#FBF4E4"};
  return {svg::page({kBox, kBox}, svg::write(letters, {kBox / 2, kBox / 2}, style)), kThingShare};
}

std::string ThingKit::getColor(const std::string& name) const {
  const Value* color = &kit_;
  std::size_t begin = 0;
  while (begin < name.size() && color->isRecord()) {
    // For "quality.red.text" the parts begin at 0, 8 and 12; after the last one `begin` is 17 and
    // the loop ends.
    const std::size_t end = std::min(name.find('.', begin), name.size());
    color = &(*color)[name.substr(begin, end - begin)];
    begin = end + 1;
  }
  // A path that leads to no text gives back the name itself, so a plain colour such as "#FBF4E4"
  // passes through.
  return color->isText() ? color->toText() : name;
}

// --- layered pictures ---

std::string ThingKit::stack(const std::string& layers, const Filling& filling) const {
  std::string content;
  int number = 0;
  for (const Value& layer : kit_["layers"][layers].items()) {
    // The number gives the layers of this stack different clip ids, so that none is cut by
    // another's path.
    const std::string drawn = drawLayer(layer, filling, fmt::format("layer-{}", number++));
    const Value& shift = layer["shift"];
    content += shift.size() == 0 ? drawn
                                 : fmt::format("<g transform=\"translate({:g} {:g})\">{}</g>\n",
                                               shift[0].toReal(), shift[1].toReal(), drawn);
  }
  return svg::page({kBox, kBox}, content);
}

std::string ThingKit::drawLayer(const Value& layer, const Filling& filling, const std::string& clip) const {
  const auto put = [&](const char* kind, const std::string& drawing) {
    // A place is x, y and side: 8, 8 and 48 set the drawing at 8 8, scaled by 0.75.
    const Value& place = layer[kind];
    if (place.size() == 0 || drawing.empty()) return std::string();
    return svg::place(drawing, {static_cast<float>(place[0].toReal()), static_cast<float>(place[1].toReal())},
                      place[2].toReal() / kBox);
  };
  std::string content =
      put("motif", filling.motif) + put("sign", filling.sign) + put("treasure", filling.treasure);
  // The file is read only for a layer with a place for it, so other pictures need no portrait.
  if (const Value& place = layer["portrait"]; place.size() > 0) {
    content += svg::embed(readInput(filling.portrait),
                          {static_cast<float>(place[0].toReal()), static_cast<float>(place[1].toReal())},
                          place[2].toReal());
  }
  const std::string fill = chooseColor(layer["fill"], filling);
  if (const Value& dots = layer["dots"]; dots.size() > 0) {
    // A row round its middle: x, y, distance and radius.
    for (int i = 0; i < filling.dots; ++i) {
      // Round a middle of 32 with a distance of 10, three dots stand at 22, 32 and 42, and two at
      // 27 and 37.
      const double x = dots[0].toReal() + dots[2].toReal() * (i - (filling.dots - 1) / 2.0);
      content += fmt::format("<circle cx=\"{:g}\" cy=\"{:g}\" r=\"{:g}\" fill=\"{}\"/>\n", x,
                             dots[1].toReal(), dots[3].toReal(), fill);
    }
  }
  if (layer.has("path")) {
    content += fmt::format(
        "<path d=\"{}\" fill=\"{}\" stroke=\"{}\" stroke-width=\"{:g}\" stroke-linecap=\"round\" "
        "stroke-linejoin=\"round\" opacity=\"{:g}\"/>\n",
        layer["path"].toText(), fill, chooseColor(layer["stroke"], filling), layer["width"].toReal(),
        layer["opacity"].toReal(1));
  }
  if (!layer.has("clip")) return content;
  return fmt::format("<clipPath id=\"{0}\"><path d=\"{1}\"/></clipPath><g clip-path=\"url(#{0})\">{2}</g>\n",
                     clip, layer["clip"].toText(), content);
}

std::string ThingKit::chooseColor(const Value& color, const Filling& filling) const {
  const std::string& name = color.toText();
  if (name.empty()) return "none";
  // The rest of the name keeps its dot: "race.text" becomes "race.demon.text" for a demon. The
  // quality goes in the same way.
  if (name.starts_with("race.")) return getColor("race." + filling.race + name.substr(4));
  if (name.starts_with("quality.")) return getColor("quality." + filling.quality + name.substr(7));
  return name;
}

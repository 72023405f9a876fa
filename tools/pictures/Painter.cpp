/*
 * Turns an order's look, a line of words, into a Painting. paint tries one kind after another and
 * the first that fits wins: the path of another picture, a place, lettering or a patch, a
 * building, a state, a thing, and at last a word or sign made from the order's name. rules_ says
 * which kinds stand for other pictures and, by folder, which side, ground, share and opacity
 * paintThing applies.
 */
#include "Painter.h"

#include <fmt/format.h>

#include <sstream>

#include "KitFiles.h"
#include "Landscape.h"
#include "Svg.h"
#include "engine/core/Utf8.h"

using engine::Value;

namespace {

constexpr const char* kInk = "#2B2320";
constexpr const char* kPaper = "#FBF4E4";

LookWords split(const std::string& look) {
  std::istringstream words(look);
  return {std::istream_iterator<std::string>(words), {}};
}

int toNumber(const LookWords& look, std::size_t place, int otherwise) {
  return place < look.size() ? static_cast<int>(Value(look[place]).toNumber().toInt(otherwise)) : otherwise;
}

/// A word; "none" leaves its place empty.
std::string get(const LookWords& look, std::size_t place) {
  // In "chapter 2 6 none bush" the building is left out, yet the plant keeps its place.
  return place < look.size() && look[place] != "none" ? look[place] : "";
}

}  // namespace

Painter::Painter(const std::string& art, const ThingKit& things, const PlaceKit& places)
    : rules_(readJsonInput(art + "/album.json")), things_(things), places_(places) {}

Painting Painter::paint(const std::string& path, const Order& order) const {
  const LookWords look = split(order.look);
  const std::string kind = get(look, 0);
  // The text is a pattern whose braces take the look's second word. PictureGenerator links to the
  // resulting path and takes it for a picture of density 2.
  if (const Value& other = rules_["same"][kind]; other.isText())
    return {.same = fmt::format(fmt::runtime(other.toText()), get(look, 1))};
  // An empty answer means that the kind is no place, and the search goes on.
  if (const std::string place = paintPlace(path, look); !place.empty()) {
    const bool isLarge = kind == "battleground" || kind == "chapter" || kind == "roadside" || kind == "glow";
    return {place, isLarge ? 1 : 2, ""};
  }
  if (kind == "word") return {paintWord(get(look, 1), look)};
  if (kind == "tag") return {paintTag(get(look, 1))};
  if (kind == "stamp") return {paintStamp(get(look, 1), things_.getColor(get(look, 2)))};
  if (kind == "patch") return {paintPatch(look)};
  if (kind == "building") return {paintThing(path, {svg::fit(places_.drawPiece(get(look, 1), 1), 64), 1})};
  // In such folders a state's name goes before a thing's; an unknown one falls through to draw.
  if (getRule(path)["states"].toBool()) {
    if (const Thing state = things_.drawState(kind)) return {paintThing(path, state)};
  }
  if (const Thing thing = things_.draw(look, order.quality)) return {paintThing(path, thing)};
  // A look that is empty or starts with "none" gets here silently; others are reported, but still
  // get a picture below.
  if (!kind.empty()) fmt::print(stderr, "{}: no drawing fits \"{}\"\n", path, order.look);
  if (path.find("/word/") != std::string::npos) return {paintWord(order.name, {})};
  // Taken by character, not by byte, as a letter may have several bytes in UTF-8.
  const engine::Characters letters(order.name);
  const std::string letter = order.name.empty() ? "?" : std::string(*letters.begin());
  return {paintThing(path, things_.drawSign(letter, order.quality))};
}

std::string Painter::paintPlace(const std::string& path, const LookWords& look) const {
  const std::string kind = get(look, 0);
  if (kind == "glow")
    return svg::glow({static_cast<float>(toNumber(look, 1, 0)), static_cast<float>(toNumber(look, 2, 0))});
  if (kind == "piece") return places_.drawPiece(get(look, 1), toNumber(look, 2, 1));
  // The path is the seed, so two pictures with the same look differ, and a renamed one changes.
  Landscape landscape(places_, toNumber(look, 1, 1), path);
  if (kind == "battleground") return landscape.drawBattleground(get(look, 2), get(look, 3));
  if (kind == "chapter") return landscape.drawChapter(toNumber(look, 2, 6), get(look, 3), get(look, 4));
  if (kind == "roadside") return landscape.drawRoadside(get(look, 2));
  if (kind != "view") return {};
  const auto width = static_cast<float>(toNumber(look, 2, 0));
  const auto height = static_cast<float>(toNumber(look, 3, 0));
  return landscape.drawView({width, height}, get(look, 4), get(look, 5));
}

std::string Painter::paintWord(const std::string& text, const LookWords& look) const {
  const double size = toNumber(look, 2, 40);
  const std::string color = look.size() > 3 ? things_.getColor(look[3]) : kInk;
  // Two Chinese letters at size 40 give a page of 93.3 by 56. The extra third leaves 6.7 at each
  // side, enough for the 3.3 that the rim reaches beyond the letters.
  const engine::Size page{static_cast<float>(svg::widthOf(text, size) + size / 3),
                          static_cast<float>(size * 1.4)};
  return svg::page(page, svg::write(text, {page.width / 2, page.height / 2}, {size, color, kPaper}));
}

std::string Painter::paintTag(const std::string& text) const {
  const svg::Letters letters{20, kInk, "", "LXGW WenKai"};
  const engine::Size page{static_cast<float>(svg::widthOf(text, letters.size) + 16), 30};
  const std::string plate = fmt::format(
      "<rect x=\"1\" y=\"1\" width=\"{:g}\" height=\"26\" rx=\"4\" fill=\"{}\" stroke=\"{}\" "
      "stroke-width=\"1.6\"/>\n",
      page.width - 2, kPaper, kInk);
  // The plate runs from 1 to 27, so its middle is 14 and not half of the page's 30.
  return svg::page(page, plate + svg::write(text, {page.width / 2, 14}, letters));
}

std::string Painter::paintStamp(const std::string& text, const std::string& color) const {
  const svg::Letters letters{22, kPaper, ""};
  const engine::Size page{static_cast<float>(svg::widthOf(text, letters.size) + 12), 32};
  const std::string ground = fmt::format(
      "<rect width=\"{0:g}\" height=\"32\" rx=\"4\" fill=\"{1}\"/><rect x=\"2.5\" y=\"2.5\" width=\"{2:g}\" "
      "height=\"27\" rx=\"2\" fill=\"none\" stroke=\"{3}\" opacity=\".6\"/>\n",
      page.width, color, page.width - 5, kPaper);
  return svg::page(page, ground + svg::write(text, {page.width / 2, page.height / 2}, letters));
}

std::string Painter::paintPatch(const LookWords& look) const {
  const engine::Size page{static_cast<float>(toNumber(look, 1, 0)), static_cast<float>(toNumber(look, 2, 0))};
  return svg::page(page, fmt::format("<rect width=\"100%\" height=\"100%\" rx=\"{}\" fill=\"{}\"/>\n",
                                     toNumber(look, 4, 0), things_.getColor(get(look, 3))));
}

std::string Painter::paintThing(const std::string& path, const Thing& thing) const {
  const Value& rule = getRule(path);
  const double side = rule["side"].toReal();
  const std::string& ground = rule["ground"].toText();
  const std::string drawing = ground.empty() ? thing.svg : things_.mount(ground, thing);
  const double share = ground.empty() ? rule["share"].toReal(thing.share) : 1;
  // Drawings are 64 units wide. With a side of 100 and a share of 0.68, the corner lies at 16 and
  // the scale is 1.0625. The folder's share goes before the thing's own; a ground already holds
  // the thing at its place and fills the whole side.
  const auto corner = static_cast<float>(side * (1 - share) / 2);
  return svg::page({static_cast<float>(side), static_cast<float>(side)},
                   fmt::format("<g opacity=\"{:g}\">{}</g>\n", rule["opacity"].toReal(1),
                               svg::place(drawing, {corner, corner}, side * share / 64)));
}

// A later match replaces an earlier one: for "a/b/c.png", the rule of "a/b/" must come after that
// of "a/" to win. A path that fits no named folder keeps the rule of the empty name.
const Value& Painter::getRule(const std::string& path) const {
  // The longest beginning comes last.
  const Value* rule = &rules_["folders"][""];
  for (const auto& [begin, each] : rules_["folders"].fields()) {
    if (path.starts_with(begin)) rule = &each;
  }
  return *rule;
}

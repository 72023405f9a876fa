/*
 * Keeps the pieces of landscapes as SVG text by name and hands them out in an area's colours. dye
 * does the recolouring both for drawPiece, which returns the drawing alone, and for put, which
 * also scales it and moves its foot to a point. Ground pieces have their colours passed through
 * tint, while others only swap three leaf colours. What is read at construction does not change
 * afterwards.
 */
#include "PlaceKit.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "KitFiles.h"
#include "Recolor.h"
#include "Svg.h"
#include "engine/core/Guard.h"

using engine::Value;

namespace {

/// What is made of stone, water and air takes the tones of its area.
constexpr const char* kGround[] = {"mountain", "cliff", "water", "fall", "mist", "sky", "sun"};

struct Tone {
  double parts[3];

  explicit Tone(const std::string& color)
      : parts{std::stoi(color.substr(1, 2), nullptr, 16) / 255.0,
              std::stoi(color.substr(3, 2), nullptr, 16) / 255.0,
              std::stoi(color.substr(5, 2), nullptr, 16) / 255.0} {}
  double getLightness() const { return 0.3 * parts[0] + 0.59 * parts[1] + 0.11 * parts[2]; }
};

/// All colours that a drawing names.
std::set<std::string> colorsOf(const std::string& drawing) {
  std::set<std::string> colors;
  constexpr std::size_t kLength = 7;
  for (std::size_t at = drawing.find('#'); at != std::string::npos; at = drawing.find('#', at + 1)) {
    const std::string color = drawing.substr(at, kLength);
    // Only six digits with capital letters count, so references such as "url(#air)" are passed
    // over, and lowercase colours too.
    if (color.find_first_not_of("#0123456789ABCDEF") == std::string::npos && color.size() == kLength)
      colors.insert(color);
  }
  return colors;
}

}  // namespace

PlaceKit::PlaceKit(const std::string& art) : areas_(readJsonInput(art + "/places/areas.json")) {
  // merge keeps a name that is already there, so a piece in /places goes before one of the same
  // name in the later folders.
  for (const char* folder : {"/places", "/gameres/land", "/effects/ground"})
    pieces_.merge(readParts(art + folder));
}

std::string PlaceKit::tint(const std::string& color, int area) const {
  const Value& tones = areas_["tones"][std::to_string(area)];
  if (tones.size() == 0) return color;
  const Value& steps = areas_["lightness"];
  const double lightness = Tone(color).getLightness();
  // Finds the two steps round the lightness. With steps 0.2, 0.5 and 0.9, a lightness of 0.6 lies
  // a quarter of the way between the last two, and so mixes tones 1 and 2 at that share. Beyond
  // either end the outermost tone holds. The colour's own hue plays no part.
  std::size_t step = 1;
  while (step + 1 < steps.size() && lightness > steps[step].toReal()) ++step;
  const double from = steps[step - 1].toReal();
  const double share = std::clamp((lightness - from) / (steps[step].toReal() - from), 0.0, 1.0);
  const Tone dark(tones[step - 1].toText());
  const Tone light(tones[step].toText());
  std::string result = "#";
  for (int i = 0; i < 3; ++i) {
    const double part = dark.parts[i] + (light.parts[i] - dark.parts[i]) * share;
    result += fmt::format("{:02X}", std::lround(part * 255));
  }
  return result;
}

std::string PlaceKit::dye(const std::string& piece, int area) const {
  const auto drawing = pieces_.find(piece);
  if (drawing == pieces_.end()) throw engine::Error("no place has a piece " + piece);
  std::map<std::string, std::string> colors;
  const bool isGround = std::any_of(std::begin(kGround), std::end(kGround),
                                    [&](const char* kind) { return piece.starts_with(kind); });
  if (isGround) {
    for (const std::string& color : colorsOf(drawing->second)) colors[color] = tint(color, area);
  } else {
    const Value& leaves = areas_["leaves"];
    // The drawings carry the leaf colours of area 1, so these are the ones to replace.
    for (int i = 0; i < 3; ++i) {
      colors[leaves["1"][i].toText()] = leaves[std::to_string(area)][i].toText();
    }
  }
  return recolor(drawing->second, colors);
}

std::string PlaceKit::put(const std::string& piece, int area, engine::Vec2 foot, double scale) const {
  const std::string drawing = dye(piece, area);
  // Pieces are drawn round their foot and then moved onto their page.
  constexpr std::string_view kMove = "translate(";
  const std::size_t move = drawing.find(kMove);
  engine::Vec2 anchor;
  if (move != std::string::npos) {
    const std::size_t begin = move + kMove.size();
    anchor = {std::stof(drawing.substr(begin)), std::stof(drawing.substr(drawing.find(' ', begin)))};
  }
  // With the foot at 300 400, a move of 120 200 and a scale of 0.5, the origin lies at 240 300.
  return svg::place(drawing, foot - anchor * static_cast<float>(scale), scale);
}

std::string PlaceKit::drawPiece(const std::string& piece, int area) const { return dye(piece, area); }

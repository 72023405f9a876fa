#pragma once

#include <map>
#include <string>
#include <vector>

#include "Cast.h"
#include "engine/core/Value.h"

/// What a picture shows, as the tables and art/album.csv say it: `vial azure`, `chest+silver`, `fire ward
/// spell`.
using LookWords = std::vector<std::string>;

/// A small drawing in a square of 64, and how much of its cell it fills.
struct Thing {
  std::string svg;
  double share = 0;

  explicit operator bool() const { return !svg.empty(); }
};

/// The motifs of art/things and the rules that recolour them and lay them over each other.
class ThingKit {
 public:
  /// `portraits` is the folder of the companions' faces.
  ThingKit(const std::string& folder, std::string portraits, const Cast& cast);

  /// Nothing when the kit doesn't know the look. `quality` colours boxes and cards.
  Thing draw(const LookWords& look, int quality) const;
  /// What a companion is in during a battle. Some states are called like things.
  Thing drawState(const std::string& name) const;
  /// A thing on one of the kit's grounds.
  std::string mount(const std::string& ground, const Thing& thing) const;
  /// A sign in the quality's colours for what has no picture of its own.
  Thing drawSign(const std::string& letters, int quality) const;
  /// The kit's colour of that name, such as "quality.blue.text"; others are colours themselves.
  std::string getColor(const std::string& name) const;

 private:
  /// What fills the places of a layered picture.
  struct Filling {
    std::string motif;
    std::string sign;
    std::string portrait;  // a file
    std::string treasure;
    std::string race;
    std::string quality;
    int dots = 0;
  };

  std::string drawMotif(const std::string& name, const engine::Value& palette) const;
  std::string drawSkill(const LookWords& look) const;
  Thing drawCompanion(const LookWords& look) const;
  Thing drawPackage(const LookWords& look, const engine::Value& palette) const;
  std::string stack(const std::string& layers, const Filling& filling) const;
  std::string drawLayer(const engine::Value& layer, const Filling& filling, const std::string& clip) const;
  std::string chooseColor(const engine::Value& color, const Filling& filling) const;

  engine::Value kit_;
  std::map<std::string, std::string> motifs_;
  std::map<std::string, engine::Value> colors_;  // a motif's natural ones
  std::map<std::string, std::string> dress_;
  std::map<std::string, std::string> skills_;
  std::map<std::string, std::string> states_;
  std::map<std::string, std::string> treasures_;
  std::string portraits_;
  const Cast& cast_;
};

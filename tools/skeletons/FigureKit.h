#pragma once

#include <map>
#include <string>

#include "engine/core/Value.h"

/// What the tables say of somebody, and what their figure is chosen by.
struct Traits {
  int id = 0;
  int race = 0;    // 1 spirit, 2 demon, 3 ghost, 4 monster, 0 the player
  int role = 0;    // 1 to 5, 0 the player
  int rarity = 1;  // 1 to 3
};

/// How one figure looks.
struct Look {
  std::string kind = "human";  // whose bones and movements it has: "human" or "beast"
  std::string stance = "0";
  bool longRobe = false;
  bool floats = false;
  std::map<std::string, std::string> words;   // fill the names of its pictures
  std::map<std::string, std::string> colors;  // by the colour that stands for them in the drawings
  engine::Value build;                        // bones that are larger or smaller throughout

  /// `slots` are the colours in the drawings that the palette replaces.
  void setColors(const engine::Value& slots, const engine::Value& palette);
};

/// The drawings, bones, movements and rules that figures are made of, from art/figures.
class FigureKit {
 public:
  explicit FigureKit(const std::string& folder);

  /// By the rule of choice, with what is fixed for single ones.
  Look choose(Traits traits) const;
  /// One of those that go on four legs.
  Look chooseBeast(const std::string& kind) const;

  /// The bones, slots and movements for a look.
  const engine::Value& getBody(const Look& look) const { return look.kind == "beast" ? beast_ : human_; }
  const engine::Value& getChoice() const { return choice_; }
  /// The drawing of that name in the look's colours; empty when there is none.
  std::string getPart(const std::string& name, const Look& look) const;

 private:
  engine::Value choice_;
  engine::Value human_;
  engine::Value beast_;
  std::map<std::string, std::string> parts_;  // drawings by name
};

#pragma once

#include "Album.h"
#include "PlaceKit.h"
#include "ThingKit.h"

/// What becomes a picture file: a drawing, or the path of another picture that shows the same.
struct Painting {
  std::string svg;
  int density = 2;  // pixels to a design unit
  std::string same;
};

/// Makes pictures of their looks. The first word says what kind of picture it is.
class Painter {
 public:
  Painter(const std::string& art, const ThingKit& things, const PlaceKit& places);

  Painting paint(const std::string& path, const Order& order) const;

 private:
  std::string paintPlace(const std::string& path, const LookWords& look) const;
  std::string paintWord(const std::string& text, const LookWords& look) const;
  std::string paintTag(const std::string& text) const;
  std::string paintStamp(const std::string& text, const std::string& color) const;
  std::string paintPatch(const LookWords& look) const;
  std::string paintThing(const std::string& path, const Thing& thing) const;
  /// How large the pictures of a folder are, and what is behind them.
  const engine::Value& getRule(const std::string& path) const;

  engine::Value rules_;
  const ThingKit& things_;
  const PlaceKit& places_;
};

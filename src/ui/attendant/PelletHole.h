#pragma once

#include "engine/core/Handler.h"
#include "types/AttendantData.h"

namespace engine {
class ClippingNode;
class Node;
class Text;
class Widget;
}  // namespace engine
class Spine;

struct PelletHoleOptions {
  bool isSelected = false;
  bool keepsLock = false;    // what has just been filled opens a moment later
  bool showsChange = false;  // whether the pellet has become better or worse since it was last shown
};

/// A hole of a pellet page: a bowl whose water stands as high as the pellet is good. Its widget looks like
/// `ui/attendant/pelletHole.xml`:
///
///     panShow, panShowTxt   the pellet: "panSpine" holds the water, then "imgColor", "labQuality" and
///                           "labValue", and "panChange" with "panUp" and "panDown"
///     panLock               while it is empty, with "panCanActivate" when it can be filled
///     panNotes              "labLevel" and "labAttr": the level that opens it, and what it gives
///     panSelected           lies round the chosen one
///     panBurst              for effects
///
///     PelletHole& hole = PelletHole::of(*holes_[i]);
///     hole.show(*getData(), getPelletHoleId(page_, i + 1), {.isSelected = i + 1 == index_});
class PelletHole : public engine::Object {
 public:
  /// Makes the widget one, or finds that it is.
  static PelletHole& of(engine::Widget& widget);
  explicit PelletHole(engine::Node& widget);

  void show(const AttendantData& companion, int hole, const PelletHoleOptions& options = {});
  /// The water rises or falls to the pellet of now; then the function runs. Another movement, or `show`, ends
  /// this one without it.
  void pour(const AttendantData& companion, int hole, const engine::Callback& done = {});
  /// Of the pellet that it last showed; 0 for none.
  int getQuality() const { return quality_; }

 private:
  /// How high the water stands.
  float levelOf(const AttendantData& companion, int hole) const;
  void showPellet(const AttendantData& companion, int hole, bool showsChange);

  engine::Widget& widget_;
  std::shared_ptr<Spine> water_;
  int quality_ = 0;
  int value_ = 0;
};

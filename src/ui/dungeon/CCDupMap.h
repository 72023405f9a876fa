#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Node.h"

namespace engine {
class ImageView;
class ScrollView;
class Widget;
}  // namespace engine
class Actor;
struct DungeonConfigRow;

/// The map of a chapter: its stages with the road between them, and the player's figure before the one that
/// he fights next.
class CCDupMap : public engine::Node {
 public:
  /// It is as high as the view, which then scrolls over its whole width. With a fixed stage it doesn't follow
  /// the player's progress.
  CCDupMap(int chapter, engine::ScrollView& view, int fixedStage = 0);

  const std::shared_ptr<engine::Widget>& getRole() const { return panRole_; }
  Actor& getRoleSpine() const { return *spine_; }
  /// Where the figure stands at a stage, which is named by its place in the chapter from 1; nothing when the
  /// layout has none.
  std::optional<engine::Vec2> getStagePosToRole(int place) const;
  /// Colours what the player has reached.
  void updateAllLine();
  /// The marks of elites and chiefs.
  void setVisibleMark(int place, bool visible);

 private:
  /// A stage of the chapter with its widgets, any of which may be missing.
  struct Stage {
    const DungeonConfigRow* row;
    engine::Widget* node;
    engine::ImageView* stone;
    engine::ImageView* star;
    engine::ImageView* mark;
    engine::ImageView* road;  // to the next one
  };
  int getDupId() const;
  const Stage* findStage(int place) const;
  void findStages(int chapter);
  void showMarks();
  void placeRole();

  int fixedStage_;
  std::vector<Stage> stages_;
  std::shared_ptr<engine::Widget> root_;
  std::shared_ptr<engine::Widget> panMap_;
  std::shared_ptr<engine::Widget> panRole_;
  std::shared_ptr<Actor> spine_;
};

#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "Module.h"
#include "ui/common/CountPicker.h"

/// How far something has come.
struct Progress {
  std::int64_t nCurNum = 0;
  std::int64_t nMaxNum = 100;
  std::optional<std::string> sDes = {};  // "3/10" when not given
};

/// The head of a player.
struct RoleHead {
  int avatar_id = 0;  // rows of `RoleResConfig`; 0 shows none
  int pendant_id = 0;
  int title = 0;
  float title_scale = 1;
  engine::Callback callBack = {};
};

/// Brings the groups of widgets to life that many layouts share. Each is a panel of the layout, most with all
/// its parts in a child "pan"; the fragments in `ui/common/` have the names that are looked for.
class ComponentRender : public Module {
 public:
  /// `onChange` hears every number, also the first.
  CountPicker& renderSlider(engine::Node& panel, const CountRange& range = {},
                            CountPicker::Chosen onChange = {});
  /// A bar with its words, and a mark where its fill ends.
  void renderLoadingBar(engine::Node& panel, const Progress& progress);
  /// The title and the close button of a screen.
  void renderPanHead(engine::Node& panel, const std::string& title, const engine::Callback& onClose = {});
  void renderPanRoleHead(engine::Node& panel, const RoleHead& head);
  /// Leaves the node as it is for title 0, and empty for 3000, which is no title.
  void createTitleSpine(engine::Node& node, int title, float scale = 1);
};

#pragma once

#include <optional>
#include <vector>

namespace engine {
class Node;
}

/// Lays widgets out in a row or column, one after another. Texts count by their words, all others by their
/// size. Each function answers the length of the whole row. Rows whose widgets come and go on their own are
/// an `AlignDecorator`.
namespace common_util {

struct RowOptions {
  float gap = 0;
  int groupSize = 0;  // after so many widgets `groupGap` is added to the gap; 0 for never
  float groupGap = 0;
  float margin = 0;              // from the parent's edge to the first widget there
  std::optional<float> extra{};  // makes the parent this much longer than the row
};

float compose_and_center_widgets(const std::vector<engine::Node*>& widgets, const engine::Node& parent,
                                 const RowOptions& options = {});
float compose_widgets_leftAlign(const std::vector<engine::Node*>& widgets, engine::Node& parent,
                                const RowOptions& options = {});
float compose_widgets_rightAlign(const std::vector<engine::Node*>& widgets, engine::Node& parent,
                                 const RowOptions& options = {});
/// A column from the bottom up.
float compose_widgets_botAlign(const std::vector<engine::Node*>& widgets, engine::Node& parent,
                               const RowOptions& options = {});

}  // namespace common_util

#pragma once

#include <map>
#include <memory>

#include "ui/slg/slgLayout/SlgBaseLayout.h"

class WorldLine;

/// All marches on the world map, wherever it looks.
class SlgWorldLineLayout : public SlgBaseLayout {
 public:
  explicit SlgWorldLineLayout(engine::Node& node);
  ~SlgWorldLineLayout() override;

  void onProLoadComplete() override;
  void onMapEnter() override { refreshAllWorldLine(); }
  void onMapExit() override;
  void notify(const engine::Value& command, const engine::Value& data) override;

 private:
  void refreshAllWorldLine();
  /// As the cache has it; a march that fights goes on with that first.
  void showLine(std::int64_t id);
  void onFightOver(std::int64_t id);

  std::map<std::int64_t, std::unique_ptr<WorldLine>> lines_;
};

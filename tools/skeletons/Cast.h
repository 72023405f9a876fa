#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "FigureKit.h"

/// Who appears in the data tables. Each column tells in its kind where its files lie.
class Cast {
 public:
  explicit Cast(const std::vector<std::string>& tables);

  const std::set<std::string>& getModels() const { return models_; }  // names below battle/model
  const std::set<std::string>& getPortraits() const {
    return portraits_;
  }  // names below gameres/icon/monster
  /// What a figure is chosen by. The tables may say nothing of it.
  Traits getTraits(const std::string& model) const;

 private:
  void read(const std::string& path);

  std::set<std::string> models_;
  std::set<std::string> portraits_;
  std::map<int, Traits> traits_;
};

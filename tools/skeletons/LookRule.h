#pragma once

#include <string>

#include "FigureKit.h"

/// How race, role and rarity lead to a look, and a number that tells apart those who share them.
class LookRule {
 public:
  /// `own` holds what is fixed for this one.
  LookRule(const engine::Value& choice, const Traits& traits, const engine::Value& own);

  Look choose() const;

 private:
  /// The own one, or the one by the rule.
  std::string pick(const std::string& part, const std::string& byRule) const;
  /// From a list of the kit, for this race, role or head.
  const engine::Value& get(const char* list, const std::string& key, int place) const;
  std::string chooseRobe() const;
  std::string chooseHat() const;
  std::string chooseHair(const std::string& hat) const;
  void addLegs(Look& look, const std::string& robe) const;
  void addMarks(Look& look) const;
  engine::Value::List chooseColors() const;

  const engine::Value& choice_;
  const engine::Value& own_;
  Traits traits_;
  std::string race_;
  std::string role_;
  int number_;
  std::string head_;
  bool isBeast_;
};

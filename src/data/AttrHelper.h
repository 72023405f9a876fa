#pragma once

#include <map>
#include <string>
#include <vector>

#include "types/FightAttrs.h"
#include "types/Triple.h"

/// How an attribute has changed, as tips show it: its kind and id, or words of their own, for which the value
/// only says whether it is a gain.
struct AttrTip {
  double val = 0;
  std::string sContent = {};
  int type = 0;
  int sub_type = 0;
};

/// A sum of fight attributes, which can be compared with another.
class AttrHelper {
 public:
  /// The triples are {kind, attribute, value}.
  void addAttrLst(const std::vector<Triple>& list) { add(attr_base_, list); }
  void addAttrPercent(const std::vector<Triple>& list) { add(attr_percent_, list); }
  void addAttrTeamPercent(const std::vector<Triple>& list) { add(attr_team_percent_, list); }

  AttrHelper operator+(const AttrHelper& other) const { return combined(other, 1); }
  AttrHelper operator-(const AttrHelper& other) const { return combined(other, -1); }

  std::vector<AttrTip> getFormatStringLst() const;

 private:
  static void add(FightAttrs& sum, const std::vector<Triple>& list);
  AttrHelper combined(const AttrHelper& other, int sign) const;

  FightAttrs attr_base_;
  // In ten-thousandths.
  FightAttrs attr_percent_;
  FightAttrs attr_team_percent_;
};

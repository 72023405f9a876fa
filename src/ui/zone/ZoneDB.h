#pragma once

#include <string>

/// What the player and his companion of the road call each other. Each name has a usual one while nobody has
/// chosen another.
class ZoneDB {
 public:
  /// What the companion calls the player.
  std::string getNickToMe() const;
  void setNickToMe(const std::string& name) { nickToMe_ = name; }
  /// What the player calls the companion.
  std::string getNickToHim() const;
  void setNickToHim(const std::string& name) { nickToHim_ = name; }
  /// What the player has noted as the companion's full name.
  std::string getRemark() const;
  void setRemark(const std::string& name) { remark_ = name; }

 private:
  std::string nickToMe_;
  std::string nickToHim_;
  std::string remark_;
};

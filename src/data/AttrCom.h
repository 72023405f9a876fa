#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "types/Jump.h"
#include "types/Triple.h"

/// How a reward, cost or condition shows.
struct AttrData {
  int m_type = 0;
  int sub_type = 0;
  double i_num = 0;
  std::string num;  // the amount as players read it
  std::string name;
  std::string desc;
  std::string icon;
  std::string tiny_icon;  // a small one, when there is one
  int quality = 0;
  std::string quality_icon;  // the frame
  engine::Color name_color;
  bool precious = false;
  int effect_ani = 0;
  std::vector<Jump> gain_type;  // ways to get it
  std::vector<std::int64_t> related_tool;
  std::vector<std::int64_t> related_shop_id;
  std::vector<Triple> condition;  // for using it
};

/// Tells how rewards, costs and conditions show, and how gains are announced.
class AttrCom : public Module {
 public:
  void clear() override {
    forgetKeptGains();
    dueGains_.clear();
  }
  void onDisconnected() override { tellKeptGains(); }

  /// The key of `AttrTransConfig`.
  static std::int64_t getAttrKey(std::int64_t type, int subtype) { return type * 1000 + subtype; }

  AttrData getAttrData(const Triple& triple) const;
  std::string getName(const Triple& triple) const { return getAttrData(triple).name; }
  std::string getIcon(const Triple& triple) const { return getAttrData(triple).icon; }

  // --- the names under which the player's record keeps values; the empty text, with a log line, for none ---
  static const std::string& getCurrencyAttrKey(int subtype);
  static const std::string& getFightAttrKey(int subtype);
  static const std::string& getPlayerAttrKey(int subtype);

  // --- gains, by the `E_SOURCE` that they come from ---
  /// Whether they are gathered in the reward pop-up.
  static bool checkShowGetGoodsView(int source);
  /// Whether they are not told as floating tips.
  static bool isInSheildTipsList(std::optional<int> source);
  void showGetToolTip(const Triple& gain) const;
  /// Runs the tip of a gain once toasts show. What a lottery gave is only told when its wheel has stopped.
  void tellGain(int source, const engine::Callback& tip) const;
  void tellGain(int source, const std::string& toast) const;
  /// The toast, with its sound, tells in one sum what has come of the thing until then.
  void tellGain(int source, const Triple& gain, const std::string& sound = "");
  /// What only the screen tells that has asked for it is kept until the answer has reached that.
  void keepGains(int source, const std::vector<Triple>& gains);
  bool hasKeptGains() const { return !keptGains_.empty(); }
  void forgetKeptGains() { keptGains_.clear(); }
  /// Toasts tell it in place of the screen, which has closed or lost its answer.
  void tellKeptGains();
  void tellGains(const std::vector<Triple>& gains);

  /// Whether the next breakthrough of a companion in the lineup costs such a thing.
  bool isBreakNeed(const Triple& triple) const;
  /// The costs, with diamonds in place of the gold that is missing.
  std::vector<Triple> getTransferList(std::vector<Triple> costs) const;

 private:
  std::vector<Triple> keptGains_;
  std::vector<Triple> dueGains_;  // whose toasts are still to come
};

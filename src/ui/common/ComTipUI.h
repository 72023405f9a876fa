#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "ui/common/UIer.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

/// What the two-button tip asks. Empty texts give the defaults. A button's action runs before the tip closes.
struct ComTip {
  std::string sTip;
  std::string sBtnName1;
  std::string sBtnName2;
  engine::Callback fCallBack1;
  engine::Callback fCallBack2;
  bool boBtn1NotVisible = false;
  bool boBtn2NotVisible = false;
  int fontSize = 0;         // 0: the layout's
  double delay = 0;         // seconds until the tip closes by itself; 0: never
  bool blankClose = false;  // a tap beside the tip closes it
  /// The flow waits for the answer: only the buttons close the tip, and other tips wait until it has gone.
  bool mustAnswer = false;
  /// The first button is the one that confirms; usually it is the second.
  bool firstConfirms = false;
};

/// "cancel" and "ok" unless the tip names its buttons.
void showComTip(const ComTip& tip, int z = UIZorder::MsgTips);
/// The first button confirms: "ensure" and "cancel" unless the tip names its buttons. Without an action and a
/// name the second is hidden.
void showConfirmTip(ComTip tip, int z = UIZorder::MsgTips);
/// A question that has answered itself goes unanswered.
void takeBackTip(const std::string& question);
/// Does it once the player has agreed.
void askFirst(const std::string& question, const engine::Callback& action);

/// The two-button tip.
class ComTipUI : public UIer {
 public:
  explicit ComTipUI(ComTip tip);
  bool isPopUp() const override { return !tip_.mustAnswer; }
  /// While this tip must be answered it keeps the other one until then, and answers true. A question that is
  /// asked already isn't asked again.
  bool makesWait(const ComTip& other, int z);
  void takeBack(const std::string& question);

 private:
  void fill();
  void answer(const engine::Callback& action);
  void close();

  ComTip tip_;
  bool isAnswered_ = false;
  std::vector<std::pair<ComTip, int>> waiting_;
  std::shared_ptr<engine::Text> labTip_;
  std::shared_ptr<engine::Button> btn1_;
  std::shared_ptr<engine::Button> btn2_;
};

#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "engine/core/Geometry.h"
#include "lib/protocol/Commands.h"
#include "types/CommType.h"
#include "types/Triple.h"

class CCAttrTipsAnimUI;
class CCPowerUpAnimUI;
namespace engine {
class Node;
}
struct AttrTip;
struct TipMessage;
class TipStack;

/// What a modal dialog shows and does. What isn't given leaves no room. A button exists only when it has an
/// action; the action runs after the dialog has closed.
struct ModalDialogParams {
  std::string title;
  std::string content;
  engine::Callback callback1;  // the refusing button
  engine::Callback callback2;  // the confirming button
  std::string str1;            // other titles than "cancel" and "ok"
  std::string str2;
  std::string confirm;  // stands out below the content, such as a price
  std::optional<engine::Color> confirmColor;
  std::string checkTxt;  // beside the box "don't remind me again today"
  /// The box counts with either button, not only with the confirming one.
  bool bRecordall = false;
  engine::Callback destroycallBack;  // whatever closes the dialog
};

/// What a box of rewards holds, and what its button does.
struct BoxParams {
  std::vector<Triple> lst;
  engine::Callback callback;
  bool bEnabled = true;     // whether it can be taken now
  bool bBtnVisible = true;  // whether it can be taken here at all
  std::string txtTips;
};

/// The window around a content of the caller's own.
struct AwardContentParams {
  float nContenHight = 660;
  bool bPosAtCent = false;     // in the middle, not at the lower left corner
  std::string sAnimaFileName;  // an effect for a title, from `EffMgrConfig`
  std::string sAnimaName = "animation";
  bool bAnimaLoop = false;
  float nAnimaPosY = 0;
  bool hasCloseBtn = false;
  bool closeOnClickAnywhere = false;
  double delayNSecToClose = 0;  // taps only close it so many seconds after it has opened
  engine::Callback fCloseCallBack;
};

/// What the power banner shows.
namespace E_CUSTOM_POWER_UP_TYPE {
enum Type {
  ATTENDANT = 1,
  TALISMAN = 2,
};
}  // namespace E_CUSTOM_POWER_UP_TYPE

/// Dialogs, the loading wait and common pop-ups.
class GameCom : public BaseCom {
 public:
  GameCom();
  ~GameCom() override;
  void clear() override;

  /// With the box, "true" is kept under the key once the player confirms with the box ticked.
  void showModalDialog(const ModalDialogParams& dialog, bool showBox = false, const std::string& key = {});

  // --- waits ---
  /// Reference-counted; the view blocks touches and goes by itself after 5 s. Answers whether it shows: only
  /// then does it need a `closeLoadingView`.
  bool openLoadingView();
  void closeLoadingView();
  /// While it can't show, an open wait goes.
  void setCanShowLoading(bool can);
  bool isCanShowLoading() const { return canShowLoading_; }

  /// For downloads; whoever opens them closes them with `onClose`.
  UIer* openLoadSpineView();
  UIer* openLoadUnzipFile();

  // --- common screens ---
  /// Shows what the player has gained, with up to two lines of text.
  void openGetGoodsView(const std::vector<Triple>& goods, int z = UIZorder::Dialog,
                        const std::string& text = {}, const std::string& text2 = {});
  /// The rewards of a finished fight.
  void openDupJieSuan(const std::vector<Triple>& goods, const std::string& text = {},
                      const engine::Callback& onClosed = {});
  void openBoxView(const BoxParams& box);
  void openComAwardContent(const AwardContentParams& params, const std::shared_ptr<engine::Node>& content);
  /// Presents a system that has opened.
  void openFuncOpen(int system);
  void openErrorView(const std::string& text);
  void showSelectView();
  /// Fades to black, lets the action change what lies below, and fades back.
  void transition(const engine::Callback& action);
  /// Clouds close over the screen, and open again once the new one is ready. Those that are there already
  /// serve for this change as well, after the ones before.
  void transSceneWithCloud(const engine::Callback& onClosed, const engine::Handler<bool()>& checkReady = {},
                           const engine::Callback& onDone = {});

  // --- what an upgrade has brought, over whatever is open ---
  void playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::Type kind, std::int64_t before, std::int64_t now);
  void playCustomAttrTip(const std::vector<AttrTip>& tips);

  /// One of several tips that stand on each other.
  void push(const TipMessage& tip);

  // --- counts that a higher VIP level raises ---
  struct BuyTimesTexts {
    std::string contentFmt;  // takes the level
    std::string desc;
    std::string tips;  // when no level helps
  };
  using Purchase = engine::Handler<void(std::int64_t allowed, std::int64_t left)>;
  /// Whether the player may buy once more. Otherwise it names the level that would allow it. Texts that
  /// aren't given are the usual ones.
  bool openBuyTimesByVipPrvge(int privilege, int id, std::int64_t used, const Purchase& buy = {},
                              const BuyTimesTexts& texts = {});
  /// Names the next level that gives more, from a list of levels and counts.
  struct VipCount {
    std::int64_t level;
    std::int64_t count;
  };
  void showVipBuyTimesTips(const std::vector<VipCount>& ladder);

  // --- for the home view ---
  void send11070() { request(Cmd::after_battle, {1}); }
  /// What waits for the end of a battle.
  void addDispEventAfterBat(const std::string& event, const engine::Value& data);
  void dispEventAfterBat();
  /// Forgets pictures and skeletons that nothing shows any more.
  void clearMem();

 private:
  bool canShowLoading_ = true;
  std::unique_ptr<TipStack> tips_;
  engine::Weak<CCPowerUpAnimUI> powerUp_;
  engine::Weak<CCAttrTipsAnimUI> attrTips_;
  std::vector<std::pair<std::string, engine::Value>> eventsAfterBattle_;
};

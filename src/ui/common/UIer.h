#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Node.h"
#include "framework/LayoutBinding.h"
#include "types/CommType.h"

class BaseCom;

/// How a screen stands among the others.
enum class ViewType {
  fullScr,  // hides the full screens below it
  modal,    // lies over a shade and takes all touches
  partScr,  // the same; a tap beside its widgets closes it
  pageScr,  // lies in another screen, which the back key closes as well
};

/// Base of all screens. A screen declares its widgets; its constructor loads the layout, binds them and says
/// when which part is drawn anew:
///
///     WriteMailUI::WriteMailUI() : UIer("writeMailUI", Game->mailCom) {
///       loadFullCsb("ui/mail/writeMail.csb");
///       bindWidgetList(*root_, {
///           {"panMain/txtReceivers", txtReceivers_},
///           {"panMain/panFoot/btnSend", {this, [this] { send(); }}},
///       });
///       redrawOn({
///           {{Cmd::friend_list, Cmd::update_friend}, [this] { showReceivers(); }},
///           {{GlobalEvent::ON_CURRENCY_CHANGE}, [this] { showPrice(); }},
///       });
///     }
///
/// All parts are drawn when the screen enters the scene, and later at most once a frame, while it is visible.
class UIer : public engine::Node, private LayoutOwner {
 public:
  /// The name is that by which others find the open screen; `owner` is the controller that it belongs to.
  explicit UIer(std::string className, BaseCom* owner = nullptr);
  ~UIer() override;

  const std::string& getClassName() const { return className_; }
  /// The name of its layout, by which guides find it.
  const std::string& getCsbName() const;
  engine::Widget& getRoot() const { return *root_; }
  ViewType getViewType() const { return viewType_; }
  /// Grows with each screen that enters a scene.
  int getViewIndex() const { return viewIndex_; }
  void setViewIndex(int index) { viewIndex_ = index; }
  /// A repeatable screen doesn't close an open one of its class.
  void setRepeat(bool repeatable) { isRepeat_ = repeatable; }
  bool isRepeat() const { return isRepeat_; }

  void addToScene(int z = UIZorder::UILayer);
  /// Makes it a page of another screen: it fills the place that this has for its pages.
  void addToPage(engine::Node& place);
  /// Leaves the scene at once; then the action runs.
  virtual void destroy(const engine::Callback& afterClose = {});
  /// What a close button does: it also lets go of the pictures that nothing shows any more.
  void onClose();
  /// It is on its way out.
  bool isDirty() const { return isDirty_; }

  /// Several requests give one `refresh`, in the next frame in which the screen is visible.
  void requestRefresh() { isRefreshPending_ = true; }
  /// Starts the poll that answers requests to refresh.
  void scheduleInner();
  /// Something has happened: a command with its data, told to every open screen once.
  virtual void notify(const engine::Value& command, const engine::Value& data);
  /// The parts that name this command or event are drawn anew in the next frame in which the screen is
  /// visible.
  virtual void redraw(const engine::Value& trigger);
  virtual void changeVisible(bool visible) { setVisible(visible); }
  /// Another screen has come to lie over this one, or has gone. Only the HUD hears of it.
  virtual void onPause() {}
  virtual void onResume() {}
  /// Whether guides may point into it: a screen that plays an animation first isn't ready yet.
  virtual bool isReady() const { return true; }
  /// Pop-ups are closed by the back key and when all screens are to go.
  virtual bool isPopUp() const;

 protected:
  /// For every new screen. Its layout gets the whole display, and the rules of place in it do the rest;
  /// clicks that it names "onClose" close the screen. A ".csb" is an XML file: "ui/mail/writeMail.csb" stands
  /// in res/ui/mail/writeMail.xml.
  engine::Widget& loadFullCsb(const std::string& path);
  /// The same for layouts that keep the size they were drawn in, such as small windows in the middle.
  engine::Widget& loadCsb(const std::string& path);
  void setViewType(ViewType type);
  /// The shade below the screen's content.
  void setDark(bool shown, int opacity = 153);

  /// A command or a name that is notified, or a custom event.
  struct Trigger {
    Trigger(int number) : command(number) {}    // NOLINT: is meant to convert
    Trigger(const char* name) : event(name) {}  // NOLINT
    int command = 0;
    std::string event;
  };
  struct Part {
    std::vector<Trigger> triggers;
    std::function<void()> draw;
    bool isPending = false;
  };
  void redrawOn(std::vector<Part> parts);
  /// Draws the whole screen anew from the stores.
  virtual void refresh();

  /// `onSecondEvent` runs once a second from now on.
  void scheduleUpdate();
  using engine::Node::scheduleUpdate;
  virtual void onSecondEvent() {}

  /// A touch on the screen that none of its widgets has taken.
  virtual void onTouchBegan(const engine::Touch& /*touch*/) {}
  virtual void onTouchMoved(const engine::Touch& /*touch*/) {}
  virtual void onTouchEnded(const engine::Touch& touch);

  /// A widget that the layout marks with "__" and this name; null when there is none.
  engine::Widget* getLogicWidget(const std::string& name) const;

  void onEnter() override;
  void onExit() override;

  std::shared_ptr<engine::Widget> root_;

 private:
  engine::Widget& add(std::shared_ptr<engine::Widget> layout);
  engine::Callback getClick(const std::string& name) override;
  void addLogicWidget(const std::string& name, engine::Widget& widget) override;
  void tryToRefresh();
  void listenToTouches();

  std::string className_;
  engine::Weak<BaseCom> owner_;
  ViewType viewType_ = ViewType::fullScr;
  int viewIndex_ = 0;
  bool isRepeat_ = false;
  bool isDirty_ = false;
  bool isRefreshPending_ = false;
  std::vector<Part> parts_;
  std::map<std::string, engine::Weak<engine::Widget>> logicWidgets_;
  std::shared_ptr<engine::Node> darkLayer_;
  engine::Timer refreshTick_;
  engine::Timer secondTick_;
};

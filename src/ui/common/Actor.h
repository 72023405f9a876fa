#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/anim/AnimationTrack.h"
#include "engine/widgets/Widget.h"
#include "types/ActorType.h"
#include "ui/common/ActorLook.h"
#include "ui/common/AnimationPlayer.h"

namespace engine {
class Skeleton;
class Text;
}  // namespace engine

/// What an actor starts with.
struct ActorParams {
  std::string ani = {};  // skeletons: the animation to start with
  bool isLoop = true;
  ActorType::Type animType = ActorType::spine;
  double animDelayTime = 0;  // particles start so many seconds after the actor has entered the scene
  float scale = 1;           // of the skeleton itself; of the actor for the other kinds
  std::optional<float> x = {};
  std::optional<float> y = {};
  std::optional<int> zorder = {};
  std::optional<int> tag = {};
  bool initPos = true;  // takes its size once more on the next frame
  bool isBattleActor = false;
  std::map<engine::AnimationReport::Kind, engine::Handler<void(const engine::AnimationReport&)>> handle = {};
};

/// An effect or a figure: a skeleton, a picture or particles, with colour effects, a speech bubble and an
/// area that can be touched. The point where a figure stands lies in the middle of the widget.
class Actor : public engine::Widget {
 public:
  using Params = ActorParams;

  /// Skeletons are named by their path without extension.
  explicit Actor(std::string file, Params params = {});
  /// By a name from `EffMgrConfig`, of which only the file counts.
  static std::shared_ptr<Actor> create(const std::string& effect, Params params = {});

  // --- animations ---
  /// Does nothing when this animation is the current one, unless forced.
  void changeAnimation(const std::string& name, bool loop = false, const std::string& next = {},
                       bool force = false);
  void addAnimation(const std::string& name, bool loop = false);
  /// One after another; `onEnd` is called each time that the last one completes.
  void playSeq(const std::vector<std::string>& names, const engine::Callback& onEnd = {},
               bool loopLast = false);
  void unregisterEvent() { player_.unregisterEvent(); }
  const std::string& getState() const { return player_.getState(); }
  /// Stops and continues the animation and the actions of what shows.
  void pause();
  void resume();

  // --- what shows ---
  /// Null for particles that haven't started yet.
  engine::Node* getDisplayNode() const { return actor_.get(); }
  /// Null for what is no skeleton.
  engine::Skeleton* getSkeleton() const;
  /// The size that the actor takes from what shows; `keep` leaves it as it is.
  engine::Size getBoundSize(bool keep = false);
  /// Takes the size of what shows, if it hasn't yet or is forced to.
  void refreshInfo(bool force = false);
  void hideFirstFrame();
  void removeActor();
  /// Another picture, or the skeleton's skin of that name.
  void changeTexture(const std::string& texture);
  void addShadow(int model);

  // --- colours ---
  ActorLook& look() { return look_; }
  /// Multiplies its colours: 1 is the usual look, less is darker.
  void setGrayNum(float amount) { look_.setGrayNum(amount); }
  /// Of what shows. Actions such as `fadeOut` fade the whole actor, with its bubble.
  void setOpacity(int opacity);
  void doActOpacity(double seconds, int opacity);

  // --- speech and touches ---
  /// Shows the words in a bubble for a while. With an animation the figure plays it once.
  void chat(const std::string& text, double seconds = 2, double delay = 0.05,
            const std::string& animation = {}, const engine::Callback& done = {});
  /// Another bubble than the usual one; `content` is the name of its text. It stands above the head unless it
  /// is given a place. Only the first one counts.
  void addChatWidget(std::shared_ptr<engine::Widget> widget = nullptr,
                     const std::string& content = "Text_content", std::optional<engine::Vec2> place = {},
                     int z = 10);
  static constexpr engine::Rect kTouchArea{-200, -80, 400, 300};
  /// Replaces the area before; without a function there is none.
  void onTouch(TouchFunction function, const engine::Rect& area = kTouchArea, bool swallow = true);

 private:
  void createDisplayNode();
  void createSpine();
  /// A stand-in shows until the files have been downloaded; then the same skeleton takes the figure's look.
  void awaitFiles();
  void fitToDisplay();
  engine::Rect getDisplayBounds() const;
  using engine::Widget::onTouch;
  /// Stands where the figure stands, for what belongs to it but isn't drawn like it.
  engine::Node& front();

  std::string file_;
  Params params_;
  std::shared_ptr<engine::Node> actor_;
  std::shared_ptr<engine::Node> front_;
  engine::Timer awaitFiles_;
  AnimationPlayer player_;
  ActorLook look_;
  engine::Weak<engine::Widget> widgetChat_;
  engine::Weak<engine::Text> widgetChatContent_;
  engine::Weak<engine::Widget> touchPanel_;
};

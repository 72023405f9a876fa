#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/scene/Action.h"
#include "types/CommType.h"

namespace engine {
class ImageView;
class LoadingBar;
class Node;
class Text;
}  // namespace engine

/// The movements that screens share. But for `MoveTo`, `delayToMove`, `fadeTo` and what counts or turns, each
/// ends what the node did before.
class ActionEx : public Module {
 public:
  using Node = engine::Node;
  using Callback = engine::Callback;

  // --- moving ---
  struct Move {
    float x = 0;
    float y = 0;
    double time = 0.5;
    double delay_time = 0;
    bool isBounce = false;
    Callback delay_func = {};   // after the delay of `delayToMove`
    Callback endCallBack = {};  // on arrival, before the delay of `moveTo`
    Callback callBack = {};     // at the end
  };
  static void MoveTo(Node& node, double time, float x, float y, const Callback& callback = {});
  static void moveTo(Node& node, const Move& move);
  static void delayToMove(Node& node, const Move& move);

  struct Stop {
    std::optional<float> x = {};  // the node's own where it is missing
    std::optional<float> y = {};
    double time = 1;
    double delay_time = 0;  // after the arrival
  };
  static void moveToListFunc(Node& node, const std::vector<Stop>& move_to_list, double delay_time = 0,
                             const Callback& callBack = {});

  struct Float {
    std::optional<float> x = {};  // around the node's own place
    std::optional<float> y = {};
    float range = 10;
    double time = 0.5;
    std::optional<double> fade_time = {};  // as long as the movement
  };
  static void floatingUpAndDown(Node& node, const Float& params);
  /// The node leaves its parent at the end.
  static void moveUpAndFadeOut(Node& node, const Float& params);

  struct Arrival : Move {
    std::optional<float> ori_x = {};
    double fade_time = 0.5;
  };
  static void moveToAndFadeIn(Node& node, const Arrival& params);

  struct Shake {
    int count = 3;
    double range = 23;
    double dur = 0.3;
    std::optional<Dir::Type> dir = {};  // any direction, another one each time
  };
  /// For the caller to run.
  static engine::ActionPtr createShake(const Shake& params);

  // --- fading and growing ---
  static void fadeIn(Node& node, double time = 0.5, const Callback& callBack = {});
  static void fadeOut(Node& node, double time = 0.5, double delay_time = 0, const Callback& callBack = {});
  static void fadeTo(Node& node, double fade_time, int endOpacity);

  struct Blink {
    double time = 0.5;
    double delay_time_1 = 2;  // while it shows
    double delay_time_2 = 2;  // while it doesn't
    double delay_time_3 = 0;  // before each time
    float fromOpacity = 0;    // 0 to 1; only for the second one
    float toOpacity = 0;
    engine::Handler<void(Node&)> beginCallback = {};  // shows the node, in place of what is usual
    Callback callBack = {};                           // after each time
  };
  /// Comes and goes for ever.
  static void FadeInAndFadeOut(Node& node, const Blink& blink);
  /// Goes to and fro between two opacities for ever.
  static void FadeInAndFadeOut2(Node& node, const Blink& blink);

  struct Grow {
    double fade_time = 0.5;
    double scale_time = 0.5;
    float scale = 0.5F;
    Callback callBack = {};
  };
  static void fadeInAndScale(Node& node, const Grow& params);

  struct Pulse {
    double time = 0.1;  // each way
    float scale = 1.5F;
    float scaleTo = 1;
    double delay_time = 0;  // between both
    Callback scale_callback = {};
    Callback callBack = {};
  };
  static void scaleToAndRecover(Node& node, const Pulse& params);

  struct Scale {
    float scale;
    double time;
  };
  static void scaleListFunc(Node& node, const std::vector<Scale>& scale_list, double delay_time = 0,
                            const Callback& callBack = {});

  /// Adds light for a while; then the node is drawn as usual.
  struct Light {
    double duration = 0.5;
    float from = 0;
    float to = 0;
    float fromAlpha = 1;
    float toAlpha = 1;
  };
  static void changeBrightColor(Node& node, const Light& light);

  // --- bars, numbers and the wheel, step by step (ActionExSteps.cpp) ---
  struct Fill {
    double ori_precent = 0;
    double target_percent = 100;
    int reset_times = 0;  // how often it is filled up on the way
    double action_time = 1.2;
    double delay_reset_time = 1.2;  // before the end
    engine::Handler<void(double percent)> callBack = {};
    Callback endFunc = {};
  };
  static void runLoadingBar(engine::LoadingBar& bar, const Fill& fill);
  /// For a node whose width is the fill; `ori_size` is its size when it is full.
  static void runLoadingBar2(Node& node, engine::Size ori_size, const Fill& fill);
  /// The panel's arrow "imgArr" moves to the target, then its bar "loadingBar" sinks there.
  static void runLoadingBar3(Node& panel, double target_percent = 100, double time = 2,
                             const Callback& callBack = {});

  struct Roll {
    int start_num = 1;
    int end_num = 100;
    int value = 0;  // the last one
    double time = 0.05;
    int times = 10;
    Callback callBack = {};
  };
  /// Random numbers, then the value.
  static void runLabelNumber(engine::Text& label, const Roll& roll);

  struct Picks {
    engine::ImageView* sender;
    std::vector<std::string> pic_list;
    std::string final_pic;
  };
  /// Random pictures, the same place of all lists at a time, then the last ones.
  static void runRandomPic(Node& carrier, const std::vector<Picks>& tData, double time = 0.05,
                           const Callback& callBack = {});

  struct Count {
    double from = 0;
    double to = 0;
    double dur = 3;
    std::string prefix = {};
    Callback callback = {};
  };
  static void runChangeNum(engine::Text& label, const Count& count);

  struct Wheel {
    int cycle_times = 9;
    double total_time = 3;
    int start_index = 1;
    int max_index = 8;
    int end_index = 1;
    Callback endFunc = {};
  };
  /// Lights the panel's slots "pan_1" and so on in turn, faster and slower, until it rests on the last one.
  static void runWheelAction(Node& panel, const Wheel& wheel);
};

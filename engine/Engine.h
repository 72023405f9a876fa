#pragma once

#include <limits>
#include <memory>

namespace engine {

class Audio;
class Clock;
class Director;
class EventDispatcher;
class Files;
class Fonts;
class Http;
class Layouts;
class Network;
class Phone;
class Pictures;
class Random;
class Scheduler;
class Screen;
class Skeletons;
class TouchDispatcher;
class UserStore;
class VideoPlayer;
class Worker;

/// The outside world that the client runs on. Each part has a real form and a silent or scripted one.
struct Platform {
  Platform();
  Platform(Platform&&) noexcept;
  ~Platform();

  std::unique_ptr<Clock> clock;
  std::unique_ptr<Files> files;
  std::unique_ptr<UserStore> userStore;
  std::unique_ptr<Network> network;
  std::unique_ptr<Http> http;
  std::unique_ptr<Screen> screen;
  std::unique_ptr<Audio> audio;
  std::unique_ptr<VideoPlayer> videoPlayer;
  std::unique_ptr<Phone> phone;
};

/// Everything that runs between two frames. One engine exists at a time; the functions below reach its parts.
class Engine {
 public:
  explicit Engine(Platform platform);
  ~Engine();
  Engine(const Engine&) = delete;
  Engine& operator=(const Engine&) = delete;
  static Engine& get();

  /// One frame: time moves by `dt` seconds, timers and actions run, then the scene is drawn. Game time moves
  /// by `gameStep` at most.
  void frame(double dt, double gameStep = std::numeric_limits<double>::infinity());
  /// Runs frames at their pace, and sleeps between them, until somebody quits.
  void run(double framesPerSecond = 60);
  void quit() { quits_ = true; }
  bool isQuitting() const { return quits_; }

  const Platform& platform() const { return platform_; }

 private:
  friend Director& director();
  friend EventDispatcher& events();
  friend Fonts& fonts();
  friend Layouts& layouts();
  friend Pictures& pictures();
  friend Random& randomSource();
  friend Scheduler& scheduler();
  friend Scheduler& realTimeScheduler();
  friend Skeletons& skeletons();
  friend TouchDispatcher& touches();
  friend Worker& worker();

  Platform platform_;
  std::unique_ptr<Worker> worker_;
  std::unique_ptr<Random> random_;
  std::unique_ptr<Scheduler> scheduler_;
  std::unique_ptr<Scheduler> realTimeScheduler_;
  std::unique_ptr<EventDispatcher> events_;
  std::unique_ptr<TouchDispatcher> touches_;
  std::unique_ptr<Fonts> fonts_;
  std::unique_ptr<Pictures> pictures_;
  std::unique_ptr<Skeletons> skeletons_;
  std::unique_ptr<Layouts> layouts_;
  std::unique_ptr<Director> director_;
  bool quits_ = false;
};

Director& director();
EventDispatcher& events();
Fonts& fonts();
Layouts& layouts();
Pictures& pictures();
Random& randomSource();
/// Runs on game time, which `Director::setTimeScale` speeds up and slows down.
Scheduler& scheduler();
/// Runs on real time: for the network and whatever else waits for the outside world.
Scheduler& realTimeScheduler();
Skeletons& skeletons();
TouchDispatcher& touches();
Worker& worker();

Audio& audio();
Clock& deviceClock();
Files& files();
Http& http();
Network& network();
Phone& phone();
Screen& screen();
UserStore& userStore();
VideoPlayer& videoPlayer();

}  // namespace engine

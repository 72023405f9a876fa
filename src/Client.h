#pragma once

#include <memory>

#include "engine/core/Guard.h"
#include "engine/core/Object.h"

class GameClass;
class NetCom;

/// The running client. It leads from the program's start to the logo scene, and makes everything anew that an
/// update can change.
class Client : public engine::Object {
 public:
  Client();
  ~Client() override;
  static Client& get();

  /// False when something failed without which the client can't run; the log tells what.
  bool start();
  /// On the next frame, with nothing of the client running: tables, texts, layouts and protocol are read
  /// anew, all modules and screens are made anew, and the login scene opens.
  void reload();
  /// Ends the program so that it starts anew, as phones restart an app.
  void restart();
  bool isRestarting() const { return isRestarting_; }
  /// The client had to end itself.
  bool hasFailed() const { return hasFailed_; }

 private:
  void initFileSystem();
  void initFont();
  /// The part of the way that a reload takes again.
  bool run(bool isReload);
  bool tryToRun(bool isReload);
  void makeGame(bool isReload);
  void endGame();

  engine::ErrorHandler logError_;
  std::unique_ptr<NetCom> netCom_;
  std::unique_ptr<GameClass> game_;
  bool hasFailed_ = false;
  bool isRestarting_ = false;
};

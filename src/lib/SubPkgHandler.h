#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Node;
}

/// Fetches what phones don't bring along: numbered sub-packages, and the skeletons of models when a battle or
/// a screen needs them. Early players fetch one step at a time, later ones everything that is missing.
/// Elsewhere nothing happens, unless a developer's switch says so.
class SubPkgHandler : public Module {
 public:
  SubPkgHandler();
  static bool isInUse();

  /// Takes so many steps at once: each makes a folder of the next sub-package, or asks for it.
  void JustDoRepeatCreateOrDown(int count);
  /// The same with pauses, while the node is in the scene.
  void repeatCreateOrDown(engine::Node& node, int count, double interval);
  /// Fetches the listed sub-packages that are missing or old, as far as the player's progress asks for it.
  void getSubPkgFile();
  /// Every listed sub-package is there, be it old.
  bool checkAllSubPkgFinish() const;

  /// Paths of skeletons are those without an extension, such as "battle/model/2103/skeleton".
  static bool checkSpineFilesExist(const std::string& path);
  /// Fetches the files of a model if they are missing, before everything else.
  void checkFilePathForDL(const std::string& path);
  /// The same, and then calls the function: when they have come, or can't be had for now.
  void checkSubPkgSpine(const std::string& path, engine::Callback done);

  /// The HTTP service has got something that nobody else waits for.
  void onFinishUrl(const std::string& url);

 private:
  struct Package {
    std::string file;
    std::string version;
  };
  /// The wait before something that has failed is tried again; it grows each time.
  class Pause {
   public:
    double next();
    void reset() { seconds_ = 1; }

   private:
    double seconds_ = 1;
  };

  void getSubPkgFileList();
  void onFileList(const std::string& body);
  void doCreatDirOrDown();
  void pushToFront(const std::string& url);
  /// Goes on with everything that has waited for the file.
  void release(const std::string& url);
  void onHttpFailEvent(const std::string& url);
  /// Asks for the first of the list, unless one is under way.
  void feed();

  std::vector<Package> packages_;
  std::deque<std::string> wanted_;
  std::string underWay_;
  std::map<std::string, std::vector<engine::Callback>> waiting_;  // by the address of the model
  Pause listPause_;
  Pause filePause_;
  engine::Timer retry_;
};

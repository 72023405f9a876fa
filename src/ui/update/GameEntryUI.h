#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "ui/common/UIer.h"

namespace engine {
class ImageView;
class LoadingBar;
class Text;
}  // namespace engine

/// What the update screen leads into.
struct GameEntryParams {
  /// 0 is this game. Any other is a game within it: its resources have a version of their own, and its
  /// updates need no new start.
  int gameid = 0;
  std::string version = {};  // that it came with
  std::string csb = "ui/common/updateUI.csb";
  std::string icon = {};
  bool hidecircle = false;

  /// Closes the screen. With a message it stays and says goodbye.
  using Exit = engine::Handler<void(const std::string& message)>;
  /// All is loaded: opens the game, and then calls `exit`.
  std::function<void(const Exit& exit, bool isUpdated)> onenter = {};
};

/// The update screen, between the logo and the login. It does what the maker's service asks for: fetches an
/// update and lets the client start over with it, fetches a new app and has it installed, or loads the game.
class GameEntryUI : public UIer {
 public:
  explicit GameEntryUI(GameEntryParams params = {});
  /// Looks what there is to do, and does it.
  void start();
  /// Shows how much of a file has come, in bytes.
  void downloading(std::int64_t total, std::int64_t received);
  /// Tells of the update on a web page, which a line on this screen then brings back. Nothing asks for it
  /// yet.
  void openNotice();

 private:
  enum class State { none, check, update, update_apk, reload, install, enter, exit };

  void changeState(State state);
  void checkNetWork(bool isRetry);
  /// Waits for the server list, which tells what there is to update.
  void check();
  void updCheckNew();
  void askForPackage(std::int64_t size);
  void downloadUpdZip();
  void silenceUpdApk();
  void reload();
  void doHotfix();
  void install();
  void enter();
  void exit(const std::string& message);

  void listenToDownload();
  void downloadFinish();
  /// The player may start the step again.
  void downloadFail();
  void showTip(const std::string& key);
  void showPercent(int percent);
  void showNotice();

  GameEntryParams params_;
  std::string version_;                  // of the resources that are there
  std::string updateVersion_ = "0.0.0";  // of those that have been fetched
  State state_ = State::none;
  std::string url_;          // what this screen downloads; others use the same queue
  std::string package_;      // where the new app lies
  std::string description_;  // the new app's, as it came

  std::shared_ptr<engine::Text> txtTip_;
  std::shared_ptr<engine::Text> txtPrg_;
  std::shared_ptr<engine::Text> txtNotice_;
  std::shared_ptr<engine::LoadingBar> loadingBar_;
  std::shared_ptr<engine::ImageView> fishSwim_;
};

/// Opens the update screen in a scene of its own. It leads on to the login scene.
void openGameEntry();

#include "ClientVersion.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

std::string getUpdatePath() { return engine::files().getWritablePath() + "update/"; }

void readClientVersion() {
  gClientVersion = ClientAppVersion;
  if (const auto text = engine::files().read(getUpdatePath() + "Version.txt")) {
    // The version stands between two quotes.
    if (text->size() > 2) {
      gClientVersion = text->substr(1, text->size() - 2);
    } else {
      engine::printError("Version.txt holds no version");
    }
  }
  if (gOldClientVersion.empty()) gOldClientVersion = gClientVersion;
}

/*
 * Tells where updates lie and which version the client has, and compares versions.
 */
#include "ClientVersion.h"

#include <cstdint>
#include <sstream>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "engine/system/Files.h"

bool isOlderVersion(const std::string& version, const std::string& other) {
  const auto numbers = [](const std::string& text) {
    std::vector<std::int64_t> found;
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, '.');) {
      found.push_back(engine::Value(part).toNumber().toInt());
    }
    return found;
  };
  // Compares part by part as numbers, so 1.9 is older than 1.10. When one version runs out first,
  // it is the older: 1.2 comes before 1.2.0.
  return numbers(version) < numbers(other);
}

std::string getUpdatePath() { return engine::files().getWritablePath() + "update/"; }

std::string readUpdateVersion() {
  const auto text = engine::files().read("Version.txt");
  // Without the file, the version built into the program counts.
  if (!text) return ClientAppVersion;
  // The version stands between two quotes.
  if (text->size() > 2) return text->substr(1, text->size() - 2);
  engine::printError("Version.txt holds no version");
  return ClientAppVersion;
}

void readClientVersion() {
  gClientVersion = readUpdateVersion();
  // Set by the first call only; later calls leave it.
  if (gOldClientVersion.empty()) gOldClientVersion = gClientVersion;
}

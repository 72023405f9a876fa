/*
 * Decides whether a downloaded file is the one that was signed for. `read` accepts a description
 * only when its signature fits the key in the settings; `isFor` compares address and version, and
 * `check` the bytes on disk. `isAuthentic` goes through `read` and `check` again for a file kept
 * with its description beside it.
 */
#include "util/FileDescription.h"

#include <algorithm>
#include <filesystem>

#include "ClientVersion.h"
#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Crypto.h"
#include "engine/core/Json.h"
#include "engine/core/Value.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"

namespace {

FileDescription describe(const engine::Value& fields) {
  FileDescription file{.path = fields["path"].toText(),
                       .size = fields["size"].toInt(),
                       .sha256 = fields["sha256"].toText(),
                       .version = fields["version"].toText()};
  for (const engine::Value& needed : fields["needed"].items()) file.needed.push_back(describe(needed));
  return file;
}

}  // namespace

std::optional<FileDescription> FileDescription::read(const std::string& text) {
  const std::size_t end = text.find('\n');
  if (end == std::string::npos) return std::nullopt;
  const std::string said = text.substr(0, end);
  // Up to the next line break or, without one, to the end, as `substr` cuts the huge length down.
  const std::string signature = text.substr(end + 1, text.find('\n', end + 1) - end - 1);
  // The raw line is checked before it is parsed, as the signature covers its exact bytes.
  if (!engine::isSignedBy(settings().text("update_key"), said, signature)) return std::nullopt;
  FileDescription file = describe(engine::readJson(said).value_or(engine::Value()));
  file.text = text;
  return file;
}

std::string FileDescription::getAddress(const std::string& url) {
  const std::string plain = engine::withoutQuery(url);
  // a.zip?v=1 becomes a.zip.sig?v=1.
  return plain + ".sig" + url.substr(plain.size());
}

bool FileDescription::isFor(const std::string& url, const std::string& leastVersion) const {
  const std::string plain = engine::withoutQuery(url);
  const std::size_t host = plain.find("://") + 3;
  // An address without a slash after the host gives an empty path. An equal version passes.
  return plain.substr(std::min(plain.find('/', host), plain.size())) == path &&
         !isOlderVersion(version, leastVersion);
}

std::string FileDescription::check(const std::string& file) const {
  std::error_code error;
  // A missing file sets `error` and fails here too. The cheap size test spares hashing a file of
  // the wrong length.
  if (static_cast<std::int64_t>(std::filesystem::file_size(file, error)) != size || error) {
    return file + " has another size than the maker's file";
  }
  return engine::sha256OfFile(file) == sha256 ? "" : file + " isn't the maker's file";
}

bool isAuthentic(const std::string& file) {
  const auto description = FileDescription::read(engine::files().read(file + ".sig").value_or(""));
  return description && description->check(file).empty();
}

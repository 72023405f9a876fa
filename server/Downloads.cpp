/*
 * Keeps in memory the files that clients download and answers requests for them. Whatever is put
 * in, a single text or an archive of several files, passes through putSigned, which stores the
 * content under its path together with a signed JSON description. Later answer looks the path up
 * in files_ and lets serve cut out the range that was asked for. Folders are read when putModels
 * runs, not when a request comes.
 */
#include "server/Downloads.h"

#include <fmt/format.h>
#include <zip.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/Crypto.h"
#include "engine/core/Guard.h"
#include "engine/core/Json.h"

using engine::Value;

namespace server {
namespace {

namespace fs = std::filesystem;

// Its public key is the setting "update_key" of this repository, for tests and development. What players get
// names the maker's key, whose private half never leaves the maker.
constexpr const char* kPrivateKey = "79f363c6f9dae17d18f8fddb31c686b2e9ab2b8cc35a7082b2f7d87ada9e600a";
constexpr int kSubPackages = 13;

std::string readFile(const fs::path& path) {
  std::ostringstream content;
  content << std::ifstream(path, std::ios::binary).rdbuf();
  return content.str();
}

Value describe(const std::string& path, const std::string& content) {
  return Value::record({{"path", path}, {"size", content.size()}, {"sha256", engine::sha256(content)}});
}

/// Clients can do without a picture or a sound, but not without tables, texts, layouts and the protocol.
bool isNeeded(const std::string& file) {
  constexpr const char* kNeeded[] = {"Version.txt", "res/config/", "res/lang/", "res/protocol/", "res/ui/"};
  return std::ranges::any_of(kNeeded, [&](const char* start) { return file.starts_with(start); });
}

/// The part of the file that the request asks for.
WebReply serve(const WebRequest& request, const std::string& content) {
  const auto range = request.headers.find("range");
  if (range == request.headers.end()) return {.body = content};
  std::size_t start = 0;
  // Without a "=" find gives npos, and npos + 1 wraps to 0, so the number is read from the first
  // character on. from_chars stops at the dash: "bytes=12-" makes start 12. Where no digit stands,
  // start keeps its 0.
  const std::string& asked = range->second;  // "bytes=12-"
  std::from_chars(asked.data() + std::min(asked.find('=') + 1, asked.size()), asked.data() + asked.size(),
                  start);
  // Has to come before substr, which throws beyond the end. Of 100 bytes, a start of 99 gives
  // "bytes 99-99/100", while a start of 100 gets the 416.
  if (start >= content.size()) return {.status = 416};
  return {.status = 206,
          .body = content.substr(start),
          .headers = {
              {"Content-Range", fmt::format("bytes {}-{}/{}", start, content.size() - 1, content.size())}}};
}

}  // namespace

std::string Downloads::makeArchive(const std::map<std::string, std::string>& files) {
  zip_source_t* const memory = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  zip_t* const archive = zip_open_from_source(memory, ZIP_TRUNCATE, nullptr);
  if (!archive) throw engine::Error("no archive can be made");
  for (const auto& [path, content] : files) {
    // With the 0, libzip neither copies the buffer nor frees it. It is read as late as zip_close,
    // so the contents must stay in place until then.
    zip_source_t* const source = zip_source_buffer(archive, content.data(), content.size(), 0);
    zip_file_add(archive, path.c_str(), source, ZIP_FL_ENC_UTF_8);
  }
  // zip_close gives up the archive's hold on this source. The further one taken here keeps the
  // written bytes readable until zip_source_free.
  zip_source_keep(memory);
  zip_close(archive);
  zip_stat_t size;
  zip_source_stat(memory, &size);
  std::string bytes(size.size, '\0');
  zip_source_open(memory);
  zip_source_read(memory, bytes.data(), bytes.size());
  zip_source_close(memory);
  zip_source_free(memory);
  return bytes;
}

void Downloads::put(const std::string& path, std::string content, const std::string& version) {
  putSigned(path, std::move(content), version, {});
}

void Downloads::putUpdate(const std::string& path, const std::map<std::string, std::string>& files,
                          const std::string& version) {
  Value needed = Value::List();
  for (const auto& [name, content] : files) {
    if (isNeeded(name)) needed.add(describe(name, content));
  }
  putSigned(path, makeArchive(files), version, needed);
}

void Downloads::putSigned(const std::string& path, std::string content, const std::string& version,
                          const Value& needed) {
  Value description = describe(path, content);
  description.set("version", version).set("needed", needed);
  // The JSON is written once, since the signature has to fit the very bytes that are stored. It
  // covers the first line without its line break and forms the second line itself.
  const std::string said = engine::writeJson(description);
  files_[path] = {std::move(content), said + "\n" + engine::signText(kPrivateKey, said) + "\n"};
}

void Downloads::putSubPackages(const std::string& appVersion) {
  const std::string folder = "/subpkg/" + appVersion + "/release_qzt/aos/";
  Value list = Value::List();
  for (int i = 1; i <= kSubPackages; ++i) {
    const std::string name = std::to_string(i) + ".zip";
    // For version 1.2 the first archive holds just "subPkgVerFile/1.zip.txt", with "1.2" as its
    // text.
    put(folder + name, makeArchive({{"subPkgVerFile/" + name + ".txt", appVersion}}), appVersion);
    list.add(Value::record({{"file", name}, {"ver", appVersion}}));
  }
  put(folder + "sub_pkg_cfg.txt", engine::writeJson(list), appVersion);
}

void Downloads::putModels(const std::string& folder) {
  std::error_code absent;
  // An absent folder ends the loop at once, as the error goes into the code. The inner iterator
  // takes no such code and throws, so the entries here have to be folders themselves.
  for (const auto& model : fs::directory_iterator(folder, absent)) {
    const std::string name = model.path().filename();
    std::map<std::string, std::string> files;
    for (const auto& file : fs::directory_iterator(model)) {
      files["res/battle/model/" + name + "/" + file.path().filename().string()] = readFile(file);
    }
    put("/game_model/" + name + ".zip", makeArchive(files), "1");
  }
}

std::optional<WebReply> Downloads::answer(const WebRequest& request) const {
  constexpr std::string_view kDescription = ".sig";
  const bool isDescription = request.path.ends_with(kDescription);
  // "/a.zip.sig" is looked up as "/a.zip" and yields its description, of which a range can be
  // asked for as well.
  const auto file = files_.find(
      isDescription ? request.path.substr(0, request.path.size() - kDescription.size()) : request.path);
  if (file == files_.end()) return std::nullopt;
  return serve(request, isDescription ? file->second.description : file->second.content);
}

}  // namespace server

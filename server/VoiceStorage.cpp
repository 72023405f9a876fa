/*
 * Stores voice files in memory and hands them out by their path. A client first gets a place from
 * sign, with a signature made from the key and the path, and then posts a form there, which store
 * checks against the same key. The key is random for each object, so signatures don't outlast it.
 */
#include "server/VoiceStorage.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdint>

#include "engine/core/Crypto.h"
#include "engine/core/Json.h"

using engine::Value;

namespace server {
namespace {

// sign tells the client this boundary and readField looks for it, so both must use the same one.
constexpr const char* kBoundary = "----qingya-voice";

/// A bell, as a sound file of one second.
std::string ring() {
  constexpr int kRate = 8000;
  constexpr double kPitch = 660;
  std::string sound;
  const auto add = [&sound](std::uint32_t number, int bytes) {
    // The lowest byte goes first, as the format wants: 8000 in four bytes is 40 1F 00 00 in
    // hexadecimal.
    for (int i = 0; i < bytes; ++i) sound += static_cast<char>(number >> (8 * i));
  };
  sound = "RIFF";
  // Counts all that follows these four bytes: 4 for WAVE, 24 for the format, 8 for the head of the
  // data, and the samples, 8036 in all.
  add(36 + kRate, 4);
  sound += "WAVEfmt ";
  add(16, 4);
  add(1, 2);  // plain samples
  add(1, 2);  // one channel
  add(kRate, 4);
  add(kRate, 4);  // bytes a second
  add(1, 2);      // a byte for each sample
  add(8, 2);
  sound += "data";
  add(kRate, 4);
  for (int i = 0; i < kRate; ++i) {
    const double time = static_cast<double>(i) / kRate;
    // Samples of one byte are unsigned with silence at 128, so a swing of 100 stays within 28 and
    // 228.
    add(static_cast<std::uint32_t>(128 + 100 * std::exp(-4 * time) * std::sin(2 * M_PI * kPitch * time)), 1);
  }
  return sound;
}

/// A field of a form with the boundary above.
std::string readField(const std::string& form, const std::string& name) {
  const std::string head = "name=\"" + name + "\"\r\n\r\n";
  const std::size_t place = form.find(head);
  if (place == std::string::npos) return {};
  const std::size_t begin = place + head.size();
  // Without a closing boundary the length becomes huge, and substr stops at the end of the form.
  return form.substr(begin, form.find(fmt::format("\r\n--{}", kBoundary), begin) - begin);
}

}  // namespace

VoiceStorage::VoiceStorage() : key_(engine::randomBytes(16)), files_{{"/voice/test.wav", ring()}} {}

std::string VoiceStorage::sign(const std::string& host, const std::string& name) const {
  const std::string path = kFolder + name;
  const Value place = Value::record({{"url", host + path}, {"signature", engine::sha256(key_ + path)}});
  return engine::writeJson(place) + "|" + kBoundary;
}

WebReply VoiceStorage::answer(const WebRequest& request) {
  if (request.method == "POST") return store(request);
  const auto file = files_.find(request.path);
  if (file == files_.end()) return {.status = 404};
  return {.body = file->second, .headers = {{"Content-Type", "audio/wav"}}};
}

WebReply VoiceStorage::store(const WebRequest& request) {
  const auto header = [&request](const char* name) {
    const auto found = request.headers.find(name);
    return found == request.headers.end() ? std::string() : found->second;
  };
  enum Code { Stored = 0, NotSigned = -1, Damaged = -2 };
  const std::string content = readField(request.body, "filecontent");
  Code code = Stored;
  if (header("authorization") != engine::sha256(key_ + request.path)) code = NotSigned;
  // Checked last, so damaged content is reported as such even if the signature is wrong too.
  if (readField(request.body, "sha") != engine::sha1(content)) code = Damaged;
  Value reply = Value::record({{"code", code}});
  if (code == Stored) {
    // A later file for the same path replaces the earlier one.
    files_[request.path] = content;
    reply.set("data", Value::record({{"source_url", "http://" + header("host") + request.path}}));
  }
  return {.body = engine::writeJson(reply)};
}

}  // namespace server

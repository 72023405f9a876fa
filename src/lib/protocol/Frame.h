#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// What client and game server exchange. On the wire a frame is its length (16 bits), the command, the
/// sequence number (32 bits each, all big-endian) and the payload.
struct Frame {
  std::int32_t command = 0;
  std::int32_t sequence = 0;  // a reply carries that of its request, a push 0
  std::string payload;

  static constexpr std::size_t kMaxPayload = 32'759;

  /// The payload must not be longer than `kMaxPayload`.
  std::string toBytes() const;
};

/// Cuts the bytes that arrive back into frames.
class FrameReader {
 public:
  void add(std::string_view bytes);
  /// The next frame that is there as a whole. One with an impossible length is skipped and logged.
  std::optional<Frame> next();

 private:
  std::string buffer_;
  std::size_t used_ = 0;
  bool hasLogged_ = false;  // broken frames seldom come alone
};

/*
 * Writes frames as bytes and finds them again in a stream that may arrive in pieces of any size.
 * `FrameReader::add` appends what came in, and `next` hands out one whole frame per call, so it
 * has to be called until it gives nothing. `used_` marks how far the buffer has been read.
 */
#include "lib/protocol/Frame.h"

#include <utility>

#include "engine/core/Log.h"

namespace {

constexpr std::size_t kLengthSize = 2;
constexpr std::size_t kHeadSize = 8;  // command and sequence number, which the length counts

void addNumber(std::string& bytes, std::uint32_t number, int size) {
  for (int i = size - 1; i >= 0; --i) bytes += static_cast<char>(number >> (8 * i));
}

std::uint32_t readNumber(std::string_view bytes) {
  std::uint32_t number = 0;
  // Where char is signed, bytes from 0x80 would otherwise spread their sign over the higher ones.
  for (const char byte : bytes) number = number << 8U | static_cast<unsigned char>(byte);
  return number;
}

}  // namespace

std::string Frame::toBytes() const {
  std::string bytes;
  bytes.reserve(kLengthSize + kHeadSize + payload.size());
  // A payload of 5 bytes gives a length of 13 and 15 bytes in all.
  addNumber(bytes, static_cast<std::uint32_t>(kHeadSize + payload.size()), 2);
  addNumber(bytes, static_cast<std::uint32_t>(command), 4);
  addNumber(bytes, static_cast<std::uint32_t>(sequence), 4);
  return bytes + payload;
}

void FrameReader::add(std::string_view bytes) {
  // What `next` has read goes now, in one move per arrival instead of one per frame.
  buffer_.erase(0, std::exchange(used_, 0));
  buffer_ += bytes;
}

std::optional<Frame> FrameReader::next() {
  for (;;) {
    const std::string_view rest = std::string_view(buffer_).substr(used_);
    if (rest.size() < kLengthSize) return std::nullopt;
    const std::size_t length = readNumber(rest.substr(0, kLengthSize));
    if (rest.size() < kLengthSize + length) return std::nullopt;
    // Counted as read before the check, so that a broken frame is passed over and the loop goes on
    // behind it.
    used_ += kLengthSize + length;

    const std::string_view content = rest.substr(kLengthSize, length);
    const auto command = static_cast<std::int32_t>(readNumber(content.substr(0, 4)));
    if (length >= kHeadSize && length <= kHeadSize + Frame::kMaxPayload) {
      const auto sequence = static_cast<std::int32_t>(readNumber(content.substr(4, 4)));
      return Frame{command, sequence, std::string(content.substr(kHeadSize))};
    }
    if (!std::exchange(hasLogged_, true)) {
      engine::printRelease("Frame skipped: cmd %d has an impossible length of %d", command, length);
    }
  }
}

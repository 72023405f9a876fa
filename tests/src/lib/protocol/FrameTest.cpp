/*
 * Checks how a request becomes bytes, how FrameReader finds frames in a stream that arrives in
 * pieces, and how the login is enciphered. The reader gathers bytes through add(), and next()
 * hands out one complete frame at a time, or nothing.
 */
#include "engine/core/Log.h"
#include "lib/protocol/Frame.h"
#include "lib/protocol/LoginCipher.h"

namespace {

using namespace std::string_literals;

TEST(Frame, IsWrittenAndReadBack) {
  const Frame request{19'000, 1, "\0"s};
  // The length 9 covers command, sequence and one byte of payload, but not its own two bytes.
  // Numbers have their highest byte first: 0x4A38 is 19'000.
  EXPECT_EQ(request.toBytes(), "\x00\x09\x00\x00\x4A\x38\x00\x00\x00\x01\x00"s);

  // One byte at a time, and two frames at once.
  FrameReader reader;
  for (const char byte : request.toBytes()) {
    EXPECT_FALSE(reader.next());
    reader.add({&byte, 1});
  }
  reader.add(Frame{-2, -3, ""}.toBytes() + Frame{7, 8, "ab"}.toBytes());
  const auto first = reader.next();
  ASSERT_TRUE(first);
  EXPECT_EQ(first->toBytes(), request.toBytes());
  EXPECT_EQ(reader.next()->sequence, -3);
  EXPECT_EQ(reader.next()->payload, "ab");
  EXPECT_FALSE(reader.next());
}

TEST(Frame, ImpossibleLengthsAreSkipped) {
  std::vector<std::string> log;
  const auto sink =
      engine::setLogSink([&log](engine::LogChannel, const std::string& line) { log.push_back(line); });
  const std::string tooLong = "\xFF\xFF\x00\x00\x4A\x38"s + std::string(65'531, 'x');
  FrameReader reader;
  // The lengths 0, 3 and 65'535 are all impossible, yet the reader finds the frame after them and
  // logs a single line.
  reader.add(
      "\0\0\0\x03"
      "abc"s +
      tooLong + Frame{5, 6, "fine"}.toBytes());
  const auto frame = reader.next();
  // Set back before the assertions, since a failed one leaves the test while the sink still refers
  // to the local log.
  engine::setLogSink(sink);
  ASSERT_TRUE(frame);
  EXPECT_EQ(frame->payload, "fine");
  EXPECT_EQ(log.size(), 1U);
}

TEST(LoginCipher, OnlyTheSameKeyReadsIt) {
  for (const std::size_t size : {0U, 7U, 8U, 9U, 300U}) {
    const std::string payload(size, 'p');
    const std::string cipher = encipherLogin("3fa81c7be52d9064", payload);
    // Eight bytes are added and the sum is rounded up to a multiple of 16: 8 bytes give 16, 9 give
    // 32.
    EXPECT_EQ(cipher.size(), (8 + size + 15) / 16 * 16);
    EXPECT_EQ(decipherLogin("3fa81c7be52d9064", cipher), payload);
    EXPECT_NE(decipherLogin("0000000000000000", cipher), payload);
  }
  EXPECT_FALSE(decipherLogin("3fa81c7be52d9064", "short"));
}

}  // namespace

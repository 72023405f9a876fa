/*
 * Checks digests and the block cipher against known answers, and sealing by round trips and by
 * refusals. Byte strings are built with an explicit length because they may contain zero bytes.
 */
#include <gtest/gtest.h>

#include "engine/core/Crypto.h"

namespace engine {
namespace {

TEST(Crypto, AgreesWithThePublishedExamples) {
  EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(sha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
  const std::string key("\x00\x01\x02\x03\x04\x05\x06\x07\x08\x09\x0a\x0b\x0c\x0d\x0e\x0f", 16);
  const std::string text("\x00\x11\x22\x33\x44\x55\x66\x77\x88\x99\xaa\xbb\xcc\xdd\xee\xff", 16);
  const std::string cipher("\x69\xc4\xe0\xd8\x6a\x7b\x04\x30\xd8\xcd\xb7\x80\x70\xb4\xc5\x5a", 16);
  EXPECT_EQ(aesEncrypt(key, text), cipher);
  // Equal blocks decrypt to equal blocks, so they aren't chained.
  EXPECT_EQ(aesDecrypt(key, cipher + cipher), text + text);
  // Nine bytes don't fill a block of 16.
  EXPECT_EQ(aesEncrypt(key, "too short"), "");
}

TEST(Crypto, OnlyTheRightKeyOpensASealedText) {
  const std::string sealed = seal("key", "秘密");
  EXPECT_EQ(unseal("key", sealed), "秘密");
  EXPECT_NE(seal("key", "秘密"), sealed);  // equal secrets don't show
  EXPECT_EQ(unseal("another key", sealed), std::nullopt);
  std::string changed = sealed;
  // Picks a digit that surely differs from the last one.
  changed.back() = changed.back() == '0' ? '1' : '0';
  for (const std::string& broken : {changed, sealed.substr(0, 20), std::string("no digits"), std::string()}) {
    EXPECT_EQ(unseal("key", broken), std::nullopt) << broken;
  }
}

}  // namespace
}  // namespace engine

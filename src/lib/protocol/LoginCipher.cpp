/*
 * Wraps a login payload for AES and unwraps it. The text enciphered is two random bytes, the same
 * two again, a 32-bit big-endian length, the payload and a random filling up to whole blocks.
 * `decipherLogin` checks the repeat and the length before it cuts the payload out.
 */
#include "lib/protocol/LoginCipher.h"

#include "engine/core/Crypto.h"

namespace {

constexpr std::size_t kBlock = 16;
constexpr std::size_t kCheck = 4;  // two random bytes, twice: they tell a good decipherment
constexpr std::size_t kHead = kCheck + 4;

std::string makeKey(std::string_view keyText) {
  std::string key(keyText);
  key.resize(kBlock, '\0');
  return engine::aesEncrypt(key, key);
}

}  // namespace

std::string encipherLogin(std::string_view keyText, std::string_view payload) {
  const std::string check = engine::randomBytes(kCheck / 2);
  std::string text = check + check;
  for (int shift = 24; shift >= 0; shift -= 8) text += static_cast<char>(payload.size() >> shift);
  text += payload;
  // 13 bytes get 3 more; the outer remainder turns 16 into 0 when the blocks are already full.
  text += engine::randomBytes((kBlock - text.size() % kBlock) % kBlock);
  return engine::aesEncrypt(makeKey(keyText), text);
}

std::optional<std::string> decipherLogin(std::string_view keyText, std::string_view cipher) {
  const std::string text = engine::aesDecrypt(makeKey(keyText), cipher);
  if (text.size() < kHead || text[0] != text[2] || text[1] != text[3]) return std::nullopt;
  std::size_t length = 0;
  for (std::size_t i = kCheck; i < kHead; ++i) length = length << 8U | static_cast<unsigned char>(text[i]);
  // `text` has at least `kHead` bytes here, so the subtraction can't wrap.
  if (length > text.size() - kHead) return std::nullopt;
  return text.substr(kHead, length);
}

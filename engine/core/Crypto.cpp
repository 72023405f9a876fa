/*
 * Wraps OpenSSL's digests, ciphers and signatures so that callers deal in strings only. Digests,
 * sealed texts, signatures and the keys for signing are hexadecimal digits, while the AES
 * functions and `randomBytes` deal in raw bytes. `seal` joins nonce, tag and cipher text in this
 * order, and `unseal` cuts them apart by the same sizes, so the two must change together.
 * `signText` and `randomBytes` throw when they fail, and `seal` passes on what `randomBytes`
 * throws.
 */
#include "engine/core/Crypto.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <charconv>
#include <fstream>
#include <memory>

#include "engine/core/Guard.h"

namespace engine {
namespace {

constexpr std::size_t kBlock = 16;
// GCM's default length in OpenSSL, which is why no call sets it; another size would need one
// before the nonce is given.
constexpr std::size_t kNonce = 12;
constexpr std::size_t kTag = 16;
constexpr std::size_t kSignature = 64;

using Context = std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)>;
using Digest = std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)>;
using Key = std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)>;

Context makeContext() { return {EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free}; }

unsigned char* bytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

const unsigned char* bytesOf(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

std::string digest(const EVP_MD* kind, std::string_view bytes) {
  // Room for the longest digest; the resize below cuts it to the length reported, such as 16 bytes
  // for MD5.
  std::string result(EVP_MAX_MD_SIZE, '\0');
  unsigned length = 0;
  EVP_Digest(bytes.data(), bytes.size(), bytesOf(result), &length, kind, nullptr);
  result.resize(length);
  return result;
}

std::string toDigits(std::string_view bytes) {
  std::string digits;
  // The cast gives 0 to 255 even where char is signed, so each byte takes exactly two digits: 10
  // becomes "0a".
  for (const char byte : bytes) digits += fmt::format("{:02x}", static_cast<unsigned char>(byte));
  return digits;
}

/// Empty when the text is no row of digits.
std::string fromDigits(std::string_view digits) {
  std::string bytes;
  for (std::size_t i = 0; i + 1 < digits.size(); i += 2) {
    unsigned char byte = 0;
    const char* end = digits.data() + i + 2;
    // Both characters must be used up: "4g" stops after the 4, and the whole text is refused.
    if (std::from_chars(digits.data() + i, end, byte, 16).ptr != end) return {};
    bytes += static_cast<char>(byte);
  }
  return bytes;
}

std::string aes(std::string_view key, std::string_view text, bool encrypt) {
  if (key.size() != kBlock || text.size() % kBlock != 0 || text.empty()) return {};
  const Context context = makeContext();
  // OpenSSL may write up to a block more than an update is given; the result is cut to what was
  // written.
  std::string result(text.size() + kBlock, '\0');
  int length = 0;
  EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr, bytesOf(key), nullptr, encrypt ? 1 : 0);
  // Padding is on by default and would hold back the last block when decrypting. With it off and
  // whole blocks only, the update leaves nothing over for a final call.
  EVP_CIPHER_CTX_set_padding(context.get(), 0);
  EVP_CipherUpdate(context.get(), bytesOf(result), &length, bytesOf(text), static_cast<int>(text.size()));
  result.resize(static_cast<std::size_t>(length));
  return result;
}

}  // namespace

std::string md5(std::string_view bytes) { return toDigits(digest(EVP_md5(), bytes)); }

std::string sha1(std::string_view bytes) { return toDigits(digest(EVP_sha1(), bytes)); }

std::string sha256(std::string_view bytes) { return toDigits(digest(EVP_sha256(), bytes)); }

std::optional<std::string> sha256OfFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  const Digest context{EVP_MD_CTX_new(), EVP_MD_CTX_free};
  EVP_DigestInit_ex(context.get(), EVP_sha256(), nullptr);
  std::array<char, 64U << 10U> part;
  // A last part shorter than the buffer makes `read` fail, yet `gcount` still tells its size:
  // 70000 bytes come as 65536 and then 4464.
  while (file.read(part.data(), part.size()) || file.gcount() > 0) {
    EVP_DigestUpdate(context.get(), part.data(), static_cast<std::size_t>(file.gcount()));
  }
  // A file that couldn't be opened fails without reaching its end, so it lands here; an empty file
  // does reach it and gets a digest.
  if (!file.eof()) return std::nullopt;
  std::string result(static_cast<std::size_t>(EVP_MD_size(EVP_sha256())), '\0');
  EVP_DigestFinal_ex(context.get(), bytesOf(result), nullptr);
  return toDigits(result);
}

std::string aesEncrypt(std::string_view key, std::string_view text) { return aes(key, text, true); }

std::string aesDecrypt(std::string_view key, std::string_view cipher) { return aes(key, cipher, false); }

std::string seal(std::string_view key, std::string_view text) {
  // GCM loses its protection when a nonce repeats under the same key, so each call draws a new
  // one.
  const std::string nonce = randomBytes(kNonce);
  std::string cipher(text.size(), '\0');
  std::string tag(kTag, '\0');
  int length = 0;
  const Context context = makeContext();
  // The cipher wants 32 bytes of key, which SHA-256 makes from a key of any length.
  EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytesOf(digest(EVP_sha256(), key)),
                     bytesOf(nonce));
  EVP_EncryptUpdate(context.get(), bytesOf(cipher), &length, bytesOf(text), static_cast<int>(text.size()));
  // GCM has no text left to write at this point, but the call completes the tag, which can't be
  // fetched before.
  EVP_EncryptFinal_ex(context.get(), nullptr, &length);
  EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTag, tag.data());
  // A text of 5 bytes becomes 12 + 16 + 5 = 33 bytes, or 66 digits.
  return toDigits(nonce + tag + cipher);
}

std::optional<std::string> unseal(std::string_view key, std::string_view sealed) {
  const std::string bytes = fromDigits(sealed);
  // Even an empty text seals to 28 bytes. Text that isn't hexadecimal came back empty and ends
  // here as well.
  if (bytes.size() < kNonce + kTag) return std::nullopt;
  const std::string nonce = bytes.substr(0, kNonce);
  std::string tag = bytes.substr(kNonce, kTag);
  const std::string cipher = bytes.substr(kNonce + kTag);
  std::string text(cipher.size(), '\0');
  int length = 0;
  const Context context = makeContext();
  EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytesOf(digest(EVP_sha256(), key)),
                     bytesOf(nonce));
  EVP_DecryptUpdate(context.get(), bytesOf(text), &length, bytesOf(cipher), static_cast<int>(cipher.size()));
  EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTag, tag.data());
  // The final call compares the tag set above. Until it succeeds, `text` holds unverified bytes
  // and must not leave this function.
  if (EVP_DecryptFinal_ex(context.get(), nullptr, &length) != 1) return std::nullopt;
  return text;
}

std::string signText(std::string_view privateKey, std::string_view text) {
  const std::string bytes = fromDigits(privateKey);
  const Key key{EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, bytesOf(bytes), bytes.size()),
                EVP_PKEY_free};
  const Digest context{EVP_MD_CTX_new(), EVP_MD_CTX_free};
  std::string signature(kSignature, '\0');
  std::size_t length = signature.size();
  // Ed25519 hashes by itself, so no digest is named, and it takes the whole text in a single call.
  // A private key of the wrong length gives a null `key`.
  if (!key || EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
      EVP_DigestSign(context.get(), bytesOf(signature), &length, bytesOf(text), text.size()) != 1) {
    throw Error("this key can't sign");
  }
  return toDigits(signature);
}

bool isSignedBy(std::string_view publicKey, std::string_view text, std::string_view signature) {
  const std::string bytes = fromDigits(publicKey);
  const std::string signedBytes = fromDigits(signature);
  const Key key{EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, bytesOf(bytes), bytes.size()),
                EVP_PKEY_free};
  const Digest context{EVP_MD_CTX_new(), EVP_MD_CTX_free};
  // OpenSSL may answer an error with a negative number, which would count as true; hence the
  // comparisons with 1.
  return key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), bytesOf(signedBytes), signedBytes.size(), bytesOf(text),
                          text.size()) == 1;
}

std::string randomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(bytesOf(bytes), static_cast<int>(count)) != 1) throw Error("no random bytes");
  return bytes;
}

}  // namespace engine

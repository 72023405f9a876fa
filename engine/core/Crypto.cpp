#include "engine/core/Crypto.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

#include "engine/core/Guard.h"

namespace engine {
namespace {

constexpr std::size_t kBlock = 16;

unsigned char* bytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

const unsigned char* bytesOf(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

std::string digest(const EVP_MD* kind, std::string_view bytes) {
  std::string result(EVP_MAX_MD_SIZE, '\0');
  unsigned length = 0;
  EVP_Digest(bytes.data(), bytes.size(), bytesOf(result), &length, kind, nullptr);
  std::string digits;
  for (unsigned i = 0; i < length; ++i)
    digits += fmt::format("{:02x}", static_cast<unsigned char>(result[i]));
  return digits;
}

std::string aes(std::string_view key, std::string_view text, bool encrypt) {
  if (key.size() != kBlock || text.size() % kBlock != 0 || text.empty()) return {};
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
  std::string result(text.size() + kBlock, '\0');
  int length = 0;
  EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr, bytesOf(key), nullptr, encrypt ? 1 : 0);
  EVP_CIPHER_CTX_set_padding(context.get(), 0);
  EVP_CipherUpdate(context.get(), bytesOf(result), &length, bytesOf(text), static_cast<int>(text.size()));
  result.resize(static_cast<std::size_t>(length));
  return result;
}

}  // namespace

std::string md5(std::string_view bytes) { return digest(EVP_md5(), bytes); }

std::string sha1(std::string_view bytes) { return digest(EVP_sha1(), bytes); }

std::string aesEncrypt(std::string_view key, std::string_view text) { return aes(key, text, true); }

std::string aesDecrypt(std::string_view key, std::string_view cipher) { return aes(key, cipher, false); }

std::string randomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(bytesOf(bytes), static_cast<int>(count)) != 1) throw Error("no random bytes");
  return bytes;
}

}  // namespace engine

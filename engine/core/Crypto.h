#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Lower-case hexadecimal digits.
std::string md5(std::string_view bytes);
std::string sha1(std::string_view bytes);
std::string sha256(std::string_view bytes);
/// Nothing when the file can't be read.
std::optional<std::string> sha256OfFile(const std::string& path);

/// AES-128 in ECB mode without padding: the key has 16 bytes and the text a multiple of 16; anything else
/// gives the empty text.
std::string aesEncrypt(std::string_view key, std::string_view text);
std::string aesDecrypt(std::string_view key, std::string_view cipher);

/// Locks a text away: only who has the key reads it again, and nobody changes it unnoticed. The locked form
/// consists of hexadecimal digits.
std::string seal(std::string_view key, std::string_view text);
/// Nothing when the key is another one or the sealed text is broken.
std::optional<std::string> unseal(std::string_view key, std::string_view sealed);

/// Signs a text so that everybody can see who wrote it (Ed25519). Keys and signatures are hexadecimal digits.
std::string signText(std::string_view privateKey, std::string_view text);
bool isSignedBy(std::string_view publicKey, std::string_view text, std::string_view signature);

/// Bytes that nobody can guess.
std::string randomBytes(std::size_t count);

}  // namespace engine

/*
 * Builds a request's address: first the signature, where the form signs anything, then the query
 * in the form's order with its values escaped.
 */
#include "util/MakerRequest.h"

#include <fmt/format.h>

#include "util/common_util/Text.h"

namespace {

/// Escapes what could end a value; the codes that players type are escaped in full.
std::string escape(const std::string& name, const std::string& value) {
  static const std::string kPlain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
  const std::string plain = name == "coupon" ? kPlain : kPlain + ":/@,;!*()";
  std::string text;
  for (const char c : value) {
    // Works byte by byte, so "&" becomes %26; the cast keeps bytes above 127 from turning
    // negative.
    text += plain.find(c) != std::string::npos ? std::string(1, c)
                                               : fmt::format("%{:02X}", static_cast<unsigned char>(c));
  }
  return text;
}

}  // namespace

std::string MakerRequest::makeAddress(const std::string& base, Values values, const std::string& salt) const {
  std::string signedText = salt;
  // `values[name]` creates a missing value as empty, and the query then carries it. With salt s,
  // a=1 and b=2 the text hashed is sa1b2s.
  for (const std::string& name : signedNames) signedText += name + values[name];
  if (!signedNames.empty()) values["flag"] = common_util::md5(signedText + salt);

  std::string address = base + path;
  char separator = '?';
  for (const std::string& name : query) {
    const auto value = values.find(name);
    if (value == values.end()) continue;
    address += separator + name + "=" + escape(name, value->second);
    separator = '&';
  }
  return address;
}

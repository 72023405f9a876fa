/*
 * Judges typed texts by simple rules on their bytes or characters, without changing them. The
 * account rules build on each other: a password is checked as a name, and a name by its length and
 * its characters. Only the phone check leaves the client, and so it answers through a callback.
 */
#include "util/common_util/Checks.h"

#include <algorithm>
#include <cctype>

#include "GameClass.h"
#include "Settings.h"
#include "engine/core/Utf8.h"
#include "util/HttpCom.h"
#include "util/common_util/Text.h"

namespace common_util {
namespace {

// The ASCII test comes first because `isalnum` is undefined for negative values, which bytes of
// other scripts can be.
bool isWordCharacter(char c) { return isAscii(c) && (std::isalnum(c) || c == '_'); }

}  // namespace

// The empty text passes; `checkUsername` refuses it by its length.
bool wordValidCheck(std::string_view text) { return std::all_of(text.begin(), text.end(), isWordCharacter); }

bool checkStrLen(std::string_view text, std::size_t min, std::size_t max) {
  return text.size() >= min && text.size() <= max;
}

bool checkUsername(std::string_view name) { return checkStrLen(name) && wordValidCheck(name); }

bool checkPwd(std::string_view password) { return checkUsername(password); }

// Every character outside ASCII counts, so "é" gives true as well.
bool isHasChinese(const engine::Value& value) {
  const std::string& text = value.toText();
  return !std::all_of(text.begin(), text.end(), isAscii);
}

bool checkAllChinese(std::string_view text) {
  const engine::Characters characters(text);
  return !text.empty() && std::all_of(characters.begin(), characters.end(), [](std::string_view character) {
    const char32_t code = engine::codePoint(character);
    // One block of ideographs only: the full stop "。", U+3002, lies outside it.
    return code >= 0x4E00 && code <= 0x9FFF;
  });
}

bool checkisEndWithChineseFont(std::string_view text) { return !text.empty() && !isAscii(text.back()); }

bool is_email(std::string_view text) {
  const std::size_t at = text.find('@');
  // The first @ divides the text, so a second one falls into the domain and is refused there.
  if (text.size() < 6 || at == std::string_view::npos) return false;
  const std::string_view local = text.substr(0, at);
  const std::string_view domain = text.substr(at + 1);
  const auto dots = std::count(domain.begin(), domain.end(), '.');
  return !local.empty() && wordValidCheck(local) && dots >= 1 && dots <= 3 && !domain.starts_with('.') &&
         !domain.ends_with('.') && domain.find("..") == std::string_view::npos &&
         domain.find_first_of("@ \t\r\n\v\f") == std::string_view::npos;
}

void is_phone(const engine::Value& number, engine::Handler<void(const engine::Value&)> callback) {
  const std::int64_t phone = number.toNumber().toInt();
  // Fewer than 11 digits are refused before this returns. Without `Game` nobody can be asked, and
  // the size alone decides.
  if (phone < 10'000'000'000 || !Game) {
    callback(phone >= 10'000'000'000);
    return;
  }
  const std::string digits = std::to_string(phone);
  Game->httpCom->httpGet(
      settings().text("phone_lookup_url") + "?tel=" + digits,
      {Game->httpCom, [=](const std::string& body) { callback(body.find(digits) != std::string::npos); }},
      {Game->httpCom, [=](const std::string& reason) { callback(reason); }});
}

bool equelStr(std::string_view a, std::string_view b) {
  // With both ends given, texts of different length are unequal and nothing is read past the
  // shorter one.
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](unsigned char x, unsigned char y) { return std::toupper(x) == std::toupper(y); });
}

bool is_empty(const engine::Value& value) {
  return value.size() == 0 && value.toText().empty() && !value.toBool() && value.toReal() == 0 &&
         !value.toObject<engine::Object>();
}

}  // namespace common_util

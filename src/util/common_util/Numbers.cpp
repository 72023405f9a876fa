/*
 * Shortens amounts for display by choosing a unit, dividing by it and dropping decimals that
 * aren't needed. `unitConvert` reads the value as a number and passes it to one of the other two
 * by size, while `getShortString` keeps its decimals fixed.
 */
#include "util/common_util/Numbers.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/Format.h"

namespace common_util {
namespace {

constexpr double kWan = 1e4;
constexpr double kYi = 1e8;

/// The decimals of a number of whole hundredths, without zeros at the end.
int decimalsOf(double hundredths, bool oneDecimal) {
  // 200 needs none, 120 needs one and 123 needs two.
  if (std::fmod(hundredths, 100) == 0) return 0;
  return oneDecimal || std::fmod(hundredths, 10) == 0 ? 1 : 2;
}

std::string fixed(double number, int decimals) { return fmt::format("{:.{}f}", number, decimals); }

}  // namespace

std::string checkToTenThousand(const engine::Value& number, bool oneDecimal) {
  if (!number.isNumber() || number.toReal() < kWan) return number.print();
  // Counted in hundreds, which are hundredths of a 万: 12345 gives 123, and so 1.23.
  const double hundreds = std::floor(number.toReal() / 100 + 0.5);
  return fixed(hundreds / 100, decimalsOf(hundreds, oneDecimal)) + "万";
}

std::string checkMillion(const engine::Value& number, bool oneDecimal) {
  const engine::Value value = number.toNumber();
  const double amount = value.toReal();
  if (amount >= kYi) {
    // A million is a hundredth of a 亿: 150000000 gives 150, one decimal, and so 1.5亿.
    return fixed(amount / kYi, decimalsOf(std::floor(amount / 1e6), oneDecimal)) + "亿";
  }
  return amount < 1e6 ? value.print() : fixed(std::floor(amount / kWan), 0) + "万";
}

std::string unitConvert(const engine::Value& number, bool oneDecimal) {
  const engine::Value value = number.toNumber();
  if (value.isNothing()) return number.print();
  // Just below the limit the smaller unit stays: 99999999 is rounded to 10000万.
  return value.toReal() >= kYi ? checkMillion(value, oneDecimal) : checkToTenThousand(value, oneDecimal);
}

std::string getShortString(const engine::Value& number, std::string_view separator, int decimals) {
  const double amount = number.toReal();
  if (amount < 10 * kWan) return engine::Value(amount).print();
  const bool inYi = amount >= kYi;
  return fmt::format("{}{}{}", fixed(amount / (inYi ? kYi : kWan), decimals), separator, inYi ? "亿" : "万");
}

std::string format_percent(double ratio, std::string_view format, int decimals) {
  const double percent = ratio * 100;
  // A remainder too small for the decimals is dropped: 12.004 with two decimals is written 12%.
  const bool isWhole = percent - std::floor(percent) < std::pow(10, -decimals);
  return engine::formatText(format,
                            (isWhole ? fixed(std::trunc(percent), 0) : fixed(percent, decimals)) + "%");
}

}  // namespace common_util

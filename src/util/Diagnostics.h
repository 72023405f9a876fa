#pragma once

#include <string>
#include <string_view>

/// Developer builds only: how much memory the program uses, under a label.
void printMemoryUsage(std::string_view label);

/// Runs from here to its end.
class Stopwatch {
 public:
  /// Developer builds log the tag when it took longer than a millisecond.
  explicit Stopwatch(std::string tag);
  ~Stopwatch();
  Stopwatch(const Stopwatch&) = delete;
  Stopwatch& operator=(const Stopwatch&) = delete;

 private:
  std::string tag_;
  double start_;
};

/// Calls the function and gives its result; what took long is logged.
template <class Function>
auto execPerformance(std::string tag, Function function) {
  const Stopwatch watch(std::move(tag));
  return function();
}

#pragma once

#include <string>
#include <string_view>
#include <vector>

/// A call in C++ code whose first argument is a key written out: `MsgConfig.text(101)`,
/// `stringCfgCom.contentfmt("dh_tips" + ..., name)`.
struct SourceCall {
  std::string_view object;  // empty for a plain function
  std::string_view function;
  std::string_view key;
  bool isPrefix = false;  // the key goes on with what is known at run time
  int arguments = 0;      // after the key
  int line = 0;
};

std::vector<SourceCall> findSourceCalls(std::string_view code);

/// All texts in quotes.
std::vector<std::string_view> findSourceTexts(std::string_view code);

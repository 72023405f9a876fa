#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Value.h"
#include "engine/system/Phone.h"

/// What the client asks of the phone's own code, and what stands in for the answer.
struct PhoneCall {
  /// All functions of iOS take one record, or nothing at all when they are `bare`.
  struct Ios {
    const char* name = nullptr;
    std::vector<const char*> arguments = {};
    bool bare = false;
  };

  const char* name;
  engine::PhoneFunction android = {};  // without a name there is none
  Ios ios = {};
  engine::Value elsewhere = {};  // the answer of a platform without the function, as the desktop is
  engine::Value failed = {};     // the answer when the call failed
};

/// Every call that there is.
const std::vector<PhoneCall>& phoneCalls();

/// Calls a function by its name in the table. Android takes as many of the arguments as its function has, iOS
/// takes them by name. A function of Android that gives nothing answers true.
engine::Value callPhone(std::string_view name, const engine::Value::List& arguments = {});

/// Android or iOS.
bool isPhone();

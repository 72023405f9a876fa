#pragma once

#include <cstdint>

#include "ui/common/UIer.h"

/// Shows the words of a mail.
class MailBaseUI : public UIer {
 public:
  MailBaseUI(int type, std::int64_t id);
};

#include "ui/mail/MailCom.h"

#include "GameClass.h"

static const GameModule entry("ui.mail.MailCom", &GameClass::mailCom);

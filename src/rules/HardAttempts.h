#pragma once

/// How often a hard stage can be won in a day. A month card allows more.
int getHardAttempts(int stage, bool hasMonthCard);

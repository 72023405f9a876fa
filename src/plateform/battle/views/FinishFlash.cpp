#include "plateform/battle/views/FinishFlash.h"

void FinishFlash::preFinish() {}

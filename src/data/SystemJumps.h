#pragma once

/// Opens the screen of a type of systems, an `E_SYSTEM_TYPE`. Most open on the page of the system's row, some
/// take the argument instead. Types without a screen do nothing.
void openSystemScreen(int type, int page, int argument);

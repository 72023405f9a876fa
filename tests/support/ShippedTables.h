#pragma once

/// All data tables as they are shipped. They stay from test to test, until one reads others; whoever needs
/// them asks.
void loadShippedTables();

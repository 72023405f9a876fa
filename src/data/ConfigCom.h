#pragma once

/// Decides which data tables are in memory, and when.
class ConfigCom {
 public:
  /// The few tables that the logo and the update screen need.
  static void PreInit();
  /// All tables, once the player enters the game or after a hot reload. Stops with an error at a table that
  /// can't be read; those before it stay.
  static void InitAll();
};

#pragma once

/// Decides which data tables are in memory, and when. Loading stops with an error at a table that can't be
/// read; those before it stay.
namespace ConfigCom {

/// The few tables that the logo and the update screen need.
void PreInit();
/// All tables, read anew: when the player enters the game, and whenever files have changed.
void InitAll();

}  // namespace ConfigCom

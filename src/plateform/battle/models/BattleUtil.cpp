/*
 * Holds the table that gives each monster quality the image of its frame.
 */
#include "plateform/battle/models/BattleUtil.h"

// The numbers in the file names don't follow the quality (3 has 19, 4 has 16), so a path can't be
// computed from it.
const IconTable BattleRingColor({
    {1, "battle/uires/board_zd14.png"},
    {2, "battle/uires/board_zd15.png"},
    {3, "battle/uires/board_zd19.png"},
    {4, "battle/uires/board_zd16.png"},
    {5, "battle/uires/board_zd20.png"},
    {6, "battle/uires/board_zd21.png"},
    {7, "battle/uires/board_zd17.png"},
    {8, "battle/uires/board_zd22.png"},
    {9, "battle/uires/board_zd23.png"},
    {10, "battle/uires/board_zd24.png"},
    {11, "battle/uires/board_zd18.png"},
    {12, "battle/uires/board_zd25.png"},
    {13, "battle/uires/board_zd26.png"},
    {14, "battle/uires/board_zd27.png"},
    {15, "battle/uires/board_zd28.png"},
});

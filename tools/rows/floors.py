#!/usr/bin/env python3
"""The floors of the ghost road and of the two towers, the world bosses, and who may enter the daily dungeons."""

from foes import TITLES, figures, race
from table import Table, literal

FLOORS = range(1, 101)
GOLD, SILVER, SEYEN, SOUL_FIRE, STARDUST = (1, 0), (1, 1), (1, 2), (1, 6), (1, 12)
ITEM = 7
DIVINE_STONE, PILL, STAR_STONE, TALISMAN_DUST = 10126, 10125, 10077, 10101

# Where the next floors of the ghost road open: one realm for each ten.
ROAD_REALMS = [0, 2100, 3100, 3300, 4100, 5100, 6100, 7100, 8100, 9100]
# Whose shards lie on every fifth floor.
ROAD_SHARDS = [
    2108, 2210, 2112, 2101, 2110, 2104, 2208, 2207, 2305, 2404, 2307, 2302, 2308, 2306, 2309, 2406, 2508, 2502, 2512, 2509,
]


def reached(floor, *starts):
    """How many of the floors have been reached on which something opens."""
    return sum(floor >= start for start in starts)


def ghost_road():
    table = Table("GhostDupConfig")
    for floor in FLOORS:
        milestone, rest = divmod(floor, 5)
        award = [
            (*SOUL_FIRE, 250 + 50 * milestone), (ITEM, 12000 + ROAD_SHARDS[milestone - 1], 10), (*SILVER, 50000 * milestone),
        ]
        table.put(
            floor, "阴兵借道", ROAD_REALMS[(floor - 1) // 10], max(0, floor // 5 * 5 - 10), 400000 + floor,
            (4000000 + 100 * floor + 1, 4000000 + 100 * floor + 3), [int(floor % 3 == 0)],
            3 + reached(floor, 6, 16), reached(floor, 4, 12, 24), int(floor == 10),
            [] if rest else award, 0 if rest else 10003,
        )
    table.save()


def towers():
    """The ancient tower pays for equipment, more every five floors; the treasure cave for talismans, more on each."""
    tower, cave = Table("TsMonsterDupConfig"), Table("MkMonsterDupConfig")
    for floor in FLOORS:
        step = (floor - 1) // 5
        tower.put(
            floor, f"上古妖塔·第{floor}层", 420000 + floor, [4200000 + 100 * floor + n for n in (1, 2, 3)],
            [(ITEM, DIVINE_STONE, 30), (ITEM, PILL, 30 + 6 * step), (*SILVER, 50000 + 10000 * step)],
            [(ITEM, DIVINE_STONE, 5), (ITEM, PILL, 20 + 4 * step), (*SILVER, 25000 + 5000 * step)],
        )
        # Every fifth floor hides shards of a talisman, 3019 to 3036 in turn.
        found = STAR_STONE if floor % 5 else 23119 + step % 18
        dust, stars = 890 + 10 * floor, 297 + 3 * floor
        cave.put(
            floor, f"藏宝·第{floor}洞天", 430000 + floor, [4300000 + 100 * floor + n for n in (1, 2, 3, 4)],
            [(ITEM, found, 10), (ITEM, TALISMAN_DUST, dust), (*STARDUST, stars)],
            [(ITEM, TALISMAN_DUST, dust * 2 // 3), (*STARDUST, stars // 4), (ITEM, STAR_STONE, 10)],
        )
    tower.save()
    cave.save()


def bosses():
    table = Table("BossMonsterConfig")
    for boss in range(1, 51):
        step = (2 * boss + 1) // 9
        award = [(*SEYEN, 697000000 + 68000000 * step), (*SILVER, 336200000 + 32800000 * step)]
        table.put(boss, 30000 + boss, [(*SILVER, 5000000)], award, 1)
    table.save()


def admitted():
    """A race for each dungeon of the first kind; for the others so many of those who do best against their trait: role by
    role, the most gifted first."""
    fighter, mage, defender, helper, double = "12345"
    suited = {2001: (21, mage + double), 2002: (25, fighter + double + defender), 2006: (32, defender + helper + double)}
    table = Table("DailyDungeonConfig")
    for cells in table.records():
        count, roles = suited.get(int(cells["id"]), (0, ""))
        fits = [figure for figure in TITLES if race(figure) == int(cells["order"])]
        if roles:
            able = [figure for figure in TITLES if figures[figure]["type"] in roles]
            able.sort(key=lambda figure: (roles.index(figures[figure]["type"]), -int(figures[figure]["aptitude"])))
            fits = sorted(able[:count])
        table.rows[cells["id"]][table.names.index("eff_att")] = literal(fits)
    table.save()


ghost_road()
towers()
bosses()
admitted()

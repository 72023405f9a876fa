#!/usr/bin/env python3
"""Sets what core and main tasks pay, and what core tasks ask for. The pay grows with the castle, and suits the place that
a task leads to."""

from curves import castle_price, neat
from table import Table

CURRENCY, PLAYER, ITEM, TALISMAN, EQUIPMENT, RESOURCE, BUILDING, TECHNOLOGY = 1, 6, 7, 16, 17, 20, 21, 22
BREACH_OF, LEVEL_OF = 103, 104  # so many companions with that breakthrough, with that level
STAGE, REALM = 2, 103
PELLET, FIRST_ROBE, FIRST_SWORD = 32012, 180142, 3001
GOLD, SILVER, SEYEN = 0, 1, 2
CASTLE = 1007
FIRST_BY_RULE = 100060  # the rows before were given by hand

# Resources as parts of the castle's price, and the castle level from which they are paid.
SHARES = ((1, 0.08, 1), (2, 0.08, 1), (3, 0.008, 12), (4, 0.002, 17))


def extra(system, level):
    """What a task pays beside the city's resources, by the system that it leads to."""
    silver = (CURRENCY, SILVER, neat(3000 * 1.25**level))
    seyen = (CURRENCY, SEYEN, neat(2500 * 1.25**level))
    fast_building = (ITEM, 10301, 1 + level // 2)
    fast_learning = (ITEM, 10304, 1 + level // 2)
    return {
        12: (CURRENCY, GOLD, 20 + 2 * level),
        53: (CURRENCY, GOLD, 50 + 5 * level),
        55: (ITEM, 10095, 5 + level),
        91: (ITEM, 10125, 5 * level),
        99: seyen,
        1015: fast_learning,
        1016: fast_learning,
        1017: silver,
        1020: silver,
        2001: silver,
        **dict.fromkeys((64, 96), (ITEM, 10101, 50 * level)),
        **dict.fromkeys((28, 1007, 1008, 1009, 1010, 1013, 1014, 1036), fast_building),
    }.get(system, (CURRENCY, GOLD, 20 + 2 * level))


GIFTS = {100150: (EQUIPMENT, 180111, 1)}  # bracers, to go with the robe that the first monster drops


def numbers(cell):
    return [int(number) for number in cell.strip("{}").split(",")]


def asked(system, values, name):
    """What the player must have or be, as the conditions and costs that other tables ask for. What he is to do again and
    again, such as winning fights, has none but the system that it happens in."""
    count = values[-1]
    conditions = {
        8: (LEVEL_OF, 1, count),
        12: (PLAYER, STAGE, count),
        53: (PLAYER, REALM, values[0]),
        55: (ITEM, PELLET, count),
        91: (EQUIPMENT, FIRST_ROBE, count),
        99: (BREACH_OF if "突破" in name else LEVEL_OF, values[0], count),
        **dict.fromkeys((64, 96), (TALISMAN, FIRST_SWORD, count)),
        **dict.fromkeys((28, 1007, 1008, 1009, 1010, 1013, 1014, 1017, 1036), (BUILDING, values[0], count)),
        **dict.fromkeys((1015, 1016), (TECHNOLOGY, values[0], count)),
    }
    condition = conditions.get(system)
    # In buildings there is more to do than to enlarge them.
    return [condition] if condition and (condition[0] != BUILDING or "升至" in name) else []


def core_tasks():
    table = Table("TaskCoreConfig")
    level = 2
    for key, row in list(table.rows.items()):
        cells = dict(zip(table.names, row))
        system = numbers(cells["Goto"])[0]
        asks = asked(system, numbers(cells["value"]), cells["name"])
        if int(key) < FIRST_BY_RULE:
            table.put(like=row, asks=asks)
            continue
        if system == CASTLE:
            level = numbers(cells["value"])[-1]
        city = [(RESOURCE, kind, neat(castle_price(level) * share)) for kind, share, first in SHARES if level >= first]
        table.put(like=row, award=[*city, GIFTS.get(int(key), extra(system, level))], asks=asks)
    table.save()


def main_tasks():
    table = Table("TaskMainConfig")
    for number, row in enumerate(list(table.rows.values()), 1):
        gold = 10 + 10 * min(number, 19)
        table.put(like=row, award=[(CURRENCY, GOLD, gold), (CURRENCY, SILVER, 20000 * number), (CURRENCY, SEYEN, 10000 * number)])
    table.save()


if __name__ == "__main__":
    core_tasks()
    main_tasks()

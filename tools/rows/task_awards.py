#!/usr/bin/env python3
"""Sets what core and main tasks pay. They grow with the castle, and suit the place that a task leads to."""

from curves import castle_price, neat
from table import Table

CURRENCY, ITEM, RESOURCE = 1, 7, 20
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
        64: (ITEM, 10101, 50 * level),
        91: (ITEM, 10125, 5 * level),
        99: seyen,
        1015: fast_learning,
        1016: fast_learning,
        1017: silver,
        1020: silver,
        2001: silver,
        **dict.fromkeys((28, 1007, 1008, 1009, 1010, 1013, 1014, 1036), fast_building),
    }.get(system, (CURRENCY, GOLD, 20 + 2 * level))


def way(cell):
    return [int(number) for number in cell.strip("{}").split(",")]


def core_tasks():
    table = Table("TaskCoreConfig")
    level = 2
    for key, row in list(table.rows.items()):
        if int(key) < FIRST_BY_RULE:
            continue
        cells = dict(zip(table.names, row))
        system = way(cells["Goto"])[0]
        if system == CASTLE:
            level = way(cells["value"])[-1]
        city = [(RESOURCE, kind, neat(castle_price(level) * share)) for kind, share, first in SHARES if level >= first]
        table.put(like=row, award=[*city, extra(system, level)])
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

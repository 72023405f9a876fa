#!/usr/bin/env python3
"""Makes the lines of achievements and of realm tasks: one after another with growing targets.

Line n has the rows n * 100 + 1, n * 100 + 2 and so on, and the text task_ach_desc_n."""

from dataclasses import dataclass

from curves import neat
from table import Table

CURRENCY, PLAYER = 1, 6
GOLD, POINTS = 0, 3
REALM_EXPERIENCE = 104
REALM_TASK = 10


@dataclass
class Line:
    number: int
    way: tuple  # system and argument
    targets: list
    ordinal: bool = False  # the target is a place or a level to reach once, not an amount
    enabled: bool = True


def steps(first, last, count):
    """Targets that grow by the same factor, as players like to read them."""
    return sorted({neat(first * (last / first) ** (step / (count - 1))) for step in range(count)})


POWERS = [10000, 50000, 100000, 200000, 300000, 400000, 500000, 600000]

ACHIEVEMENTS = [
    Line(1, (16, 0), [2, 3, 5, 7, 10, 14, 21, 30, 45, 60, 90, 120, 180, 240, 300, 365]),
    Line(2, (7, 1), POWERS + steps(800000, 8000000, 14)),
    Line(3, (12, 1), [6, 20, 40, 65, 90, 115, 140] + list(range(170, 801, 30))),
    Line(4, (1007, 1), list(range(4, 31, 2))),
    Line(5, (8, 2), list(range(3, 61, 3)) + [61]),
    Line(6, (99, 1), steps(50, 9000, 18)),
    Line(7, (99, 1), steps(5, 360, 14), enabled=False),  # companions gain no stars yet
    Line(8, (55, 0), steps(10, 6000, 16)),
    Line(9, (64, 0), list(range(1, 37, 3)) + [36]),
    Line(10, (91, 0), steps(20, 2400, 16)),
    Line(11, (1015, 0), steps(5, 290, 14)),
    Line(12, (1016, 0), steps(5, 190, 12)),
    Line(13, (1017, 2), steps(500, 10000000, 16)),
    Line(14, (1020, 0), steps(5, 5000, 14)),
    Line(15, (2001, 0), steps(10000, 500000000, 16)),
    Line(16, (22, 2), steps(5, 3000, 14)),
    Line(17, (54, 1), [3000, 2000, 1000, 500, 100, 50, 20, 10, 3, 1], ordinal=True),
    Line(18, (1006, 0), steps(5, 3000, 14)),
    Line(19, (21, 0), steps(5, 2000, 12)),
    Line(20, (62, 0), [1, 3, 5, 10, 15, 20, 30]),
    Line(21, (65, 0), list(range(5, 51, 5))),
    Line(22, (92, 0), list(range(5, 51, 5))),
    Line(23, (86, 0), [3, 6, 10, 15, 20, 25, 30, 40, 50]),
    Line(24, (24, 0), list(range(1, 11)), ordinal=True),
]

REALM_TASKS = [
    Line(51, (30, 0), steps(3, 1000, 14)),
    Line(52, (58, 0), steps(3, 1500, 14)),
    Line(53, (99, 1), steps(20, 9000, 16)),
    Line(54, (55, 0), steps(20, 20000, 16)),
    Line(55, (1036, 2), steps(3, 1000, 14)),
    Line(56, (1020, 0), list(range(2, 31, 2)), ordinal=True),
    Line(57, (27, 0), steps(3, 3000, 14)),
    Line(58, (66, 0), steps(3, 1500, 12)),
    Line(59, (50, 0), steps(10, 6000, 16)),
    Line(60, (9, 0), steps(3, 1000, 12)),
    Line(61, (22, 2), steps(3, 3000, 14)),
    Line(62, (1007, 1), steps(5, 900, 16)),
]


def put(table, lines, kind, award):
    for line in lines:
        table.drop(row["id"] for row in table.records() if row["name"] == str(line.number))
        ids = [line.number * 100 + step for step in range(1, len(line.targets) + 1)]
        for step, (key, target) in enumerate(zip(ids, line.targets), 1):
            table.put(
                id=key,
                name=line.number,
                icon=f"gameres/icon/task/{line.number + 1}.png",
                type=kind,
                castle_limit=1,
                pre_id=key - 1 if step > 1 else 0,
                next_id=key + 1 if key != ids[-1] else 0,
                lv=1,
                max_lv=1,
                value=[target, 1] if line.ordinal else [target],
                desc_param=target if line.ordinal else 0,
                award=award(step),
                Goto=line.way,
                is_enable=int(line.enabled),
            )


def achievement_award(step):
    """Every eighth step pays more."""
    stage = (step - 1) // 8
    return [(CURRENCY, GOLD, 10 + 10 * stage), (CURRENCY, POINTS, 1 + 2 * stage)]


def realm_award(step):
    return [(PLAYER, REALM_EXPERIENCE, neat(60 * 1.3 ** (step - 1))), (CURRENCY, GOLD, 5 * step)]


def main():
    table = Table("TaskAchConfig")
    put(table, ACHIEVEMENTS, 1, achievement_award)
    put(table, REALM_TASKS, REALM_TASK, realm_award)
    table.save()


if __name__ == "__main__":
    main()

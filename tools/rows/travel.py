#!/usr/bin/env python3
"""The travel board: which events wait on the grids, and levels 2 and 3, which repeat the ring of level 1."""

from table import Table

LEVELS = (1, 2, 3)
EXAM = 4  # in place of an event: any question
BOX, BUY, BATTLE = 2, 3, 9
WEIGHTS = {EXAM: 1500, BOX: 800, BUY: 600, BATTLE: 900}  # all other events: 1000
EVENTS_A_GRID = 7
BATTLES_A_LEVEL = 4
ASKS = (102, 13)  # who asks the questions

events = {int(row[0]): int(row[1]) for row in Table("TravelEventConfig").rows.values()}
common = [id for id, type in events.items() if id < 10000 and type != BATTLE]
battles = [id for id, type in events.items() if type == BATTLE]
everywhere = [id for id in events if id // 1000 == 10]  # at every named place


def weighted(ids):
    return [(id, WEIGHTS.get(EXAM if id == EXAM else events[id], 1000)) for id in ids]


board = Table("TravelConfig")
ring = [row for row in board.rows.values() if int(row[0]) < 200]
dealt = 0
for level in LEVELS:
    place = 0
    for grid, row in enumerate(ring, 1):
        if row[board.names.index("is_appoint")] == "0":
            place += 1
            own = [id for id in events if id // 1000 == 10 + place]
            cells = dict(
                event=weighted(own + everywhere),
                aevent=weighted(own),
                show_award=[(7, 10115 + level, 1), (7, 10095, 2 + level), (7, 10036, 1)],
            )
        else:
            found = [common[(dealt + i) % len(common)] for i in range(EVENTS_A_GRID)]
            dealt += EVENTS_A_GRID
            battle = battles[(level - 1) * BATTLES_A_LEVEL + grid % BATTLES_A_LEVEL]
            cells = dict(event=weighted([EXAM, *found, battle]))
        board.put(level * 100 + grid, level, like=row, answer_npc=[ASKS], **cells)
board.save()

#!/usr/bin/env python3
"""What companions let hear when they are met, attack and fall: a few notes of their own. Writes art/calls.json."""

import json

from table import ROOT, Table

RACES = {"1": ("flute", 74), "2": ("pluck", 50), "3": ("bell", 79), "4": ("wood", 62)}  # instrument, lowest note
SCALE = [0, 2, 4, 7, 9, 12, 14]


def call(instrument, lowest, steps, length):
    sounding = length if instrument == "flute" else 1.1
    return [[instrument, round(i * length, 2), sounding, lowest + SCALE[step % 7], 0.6] for i, step in enumerate(steps)]


calls = {}
for row in Table("BaseAttendantConfig").records():
    number = int(row["id"])
    voice = RACES.get(row["race"], ("flute", 69))
    own = [number % 7, number // 3 % 5 + 1, number // 7 % 7]
    for column, steps, length in (
        ("sound_normal", own, 0.2),
        ("sound_battle", [own[0], own[0] + 2], 0.12),
        ("sound_die", sorted(set(own), reverse=True), 0.28),
    ):
        if row[column] not in ("", "0"):
            calls[f"sound/{row[column]}"] = call(*voice, steps, length)

lines = ",\n".join(f" {json.dumps(path)}: {json.dumps(notes)}" for path, notes in sorted(calls.items()))
(ROOT / "art" / "calls.json").write_text("{\n" + lines + "\n}\n", encoding="utf-8")

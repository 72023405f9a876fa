#!/usr/bin/env python3
"""A row for each effect that code asks for by name: those that art/effects/skeletons.json draws, and figures."""

import json
import pathlib

from table import Table

ART = pathlib.Path(__file__).resolve().parents[2] / "art" / "effects"
SKELETON, FOLDER = 2, "uieffect/"

# The player, by gender, in different places and poses; and the old Taoist of the league.
FIGURES = {
    "120": 120, "110": 110, "160": 160, "150": 150, "180": 180, "170": 170,
    "dungeon5": 120, "dungeon4": 110, "zoneSkin1": 12, "zoneSkin2": 11, "league_daoshi": 4001,
}

kit = json.loads((ART / "effects.json").read_text(encoding="utf-8"))["effects"]
drawn = json.loads((ART / "skeletons.json").read_text(encoding="utf-8"))
effects = Table("EffMgrConfig")
named = {row["file_name"] for row in effects.records()}

for path, choice in drawn.items():
    key = path.removeprefix(FOLDER)
    if key == path or "/" in key or key in effects.rows or f"{path}/skeleton" in named:
        continue
    single = isinstance(choice, str) or "effect" in choice or "on" in choice
    name, first = next(iter(({"animation": choice} if single else choice).items()))
    effect = first if isinstance(first, str) else first.get("effect")
    loops = effect is None or kit[effect]["loop"]
    effects.put(key, SKELETON, name, 1, f"{path}/skeleton", int(loops))

for key, model in FIGURES.items():
    effects.put(key, SKELETON, "idle", 1, f"battle/model/{model}/skeleton", 1)

effects.save()

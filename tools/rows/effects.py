#!/usr/bin/env python3
"""A row for each effect that code asks for by name: those that art/effects/skeletons.json draws, and figures."""

import json
import pathlib

from table import Table

ART = pathlib.Path(__file__).resolve().parents[2] / "art" / "effects"
SKELETON, FOLDER = 2, "uieffect/"

# The companion of the road; the player, by gender, in different places and poses; and the old Taoist of the league.
FIGURES = {"102": 102, "120": 120, "110": 110, "160": 160, "150": 150, "180": 180, "170": 170, "league_daoshi": 4001}
# Who walks through the main dungeon: the player, by gender, his companion of the road in both dresses, a lost spirit, and
# the white deer that leads them.
WALKERS = {"dungeon5": 120, "dungeon4": 110, "zoneSkin1": 1020, "zoneSkin2": 102, "dungeon6": 2107, "dungeon7": "deer"}

# The companion of the road at her desk: she sits, studies magic of two kinds, draws soldiers, casts a shield and eats.
AT_THE_DESK = {"tpm_shuzuo": (1021, "idle"), "tpm_huafu": (1022, "write"), "tpm_kanshu": (1023, "read"),
               "tpm_huahua": (1022, "write"), "tpm_huzhao": (1021, "cast"), "tpm_chitang": (1024, "eat")}
# And she dances for the league.
AT_THE_BANQUET = {"league2": (1025, "dance")}
# And sits in a boat with her rod.
AT_THE_WATER = {"fishing_pomeli": (1026, "rest")}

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

for movement, figures in {"idle": FIGURES, "walk": WALKERS}.items():
    for key, model in figures.items():
        effects.put(key, SKELETON, movement, 1, f"battle/model/{model}/skeleton", 1)

for key, (model, movement) in {**AT_THE_DESK, **AT_THE_BANQUET, **AT_THE_WATER}.items():
    effects.put(key, SKELETON, movement, 1, f"battle/model/{model}/skeleton", 1)

effects.save()

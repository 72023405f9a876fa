#!/usr/bin/env python3
"""When the blow of each figure lands, as battles read it: res/battle/skillCfg/modelConfig.elua."""

import json

from table import ROOT, Table, literal

NAMES = {"BaseAttendantConfig": "spine_ani", "AttendantSkinConfig": "spine_path", "MonsterConfig": "spine_ani"}

moves = json.loads((ROOT / "art" / "figures" / "human.json").read_text(encoding="utf-8"))["moves"]
layout = {"EM_ack_trigger": round(moves["attack"]["hit"] * 30)}  # frames
models = {int(row[column]) for table, column in NAMES.items() for row in Table(table).records()}
rows = [f"[{model}]={literal(layout)}" for model in sorted(models)]
path = ROOT / "res" / "battle" / "skillCfg" / "modelConfig.elua"
path.write_text("{\n" + ",\n".join(rows) + "\n}\n", encoding="utf-8")

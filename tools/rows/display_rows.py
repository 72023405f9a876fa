#!/usr/bin/env python3
"""How talismans and technologies show where a triple names them: their rows follow from their own tables."""

from table import Table

TALISMAN, TECHNOLOGY = 16000, 22000
LEARNING = {"1": 1015, "2": 1016}  # the building in which a kind of technology is learnt

shown = Table("AttrTransConfig")
tales = {row["tid"]: row["desc"] for row in Table("ItemConfig").records()}

for talisman in Table("BaseTalismanConfig").records():
    shown.put(
        TALISMAN + int(talisman["id"]),
        talisman["name"],
        tales[talisman["item_id"]].removesuffix("使用后收入法宝囊。"),
        quality=int(talisman["quality"]),
        icon=talisman["item_id"],
        big_icon=int(talisman["item_id"]),
        gain_type=talisman["gain_type"],
        related_tool=[int(talisman["item_id"]), int(talisman["chip_id"])],
    )

for level in Table("SlgTechLvConfig").records():
    technology, step = divmod(int(level["id"]), 100)
    if step == 0:
        shown.put(
            TECHNOLOGY + technology,
            level["name"],
            level["desc"] + "。",
            2,
            icon=str(TECHNOLOGY + technology),
            big_icon=TECHNOLOGY + technology,
            look=f"technology {technology}",
            gain_type=[(LEARNING[level["type"]], 0, 5)],
        )

shown.save()

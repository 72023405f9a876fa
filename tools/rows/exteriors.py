#!/usr/bin/env python3
"""The avatar and the bust that come with each companion, and the models that figures show."""

from table import Table

AVATAR, FIGURE = 1, 4  # slots
COMPANION_AVATAR, COMPANION_BUST = 3, 8

companions = Table("BaseAttendantConfig").records()
exteriors = Table("RoleResConfig")
effects = Table("EffMgrConfig")

for companion in companions:
    if companion["can_recruit"] != "1":
        continue
    key, name = int(companion["id"]), companion["name"]
    shared = {
        "is_need_activate": 1,
        "roleicon": 0,  # the rank arena shows the models themselves
        "attendant_tid": key,
        "icon": key,
        "scale": 10000,
        "is_free": 1,
    }
    exteriors.put(
        80000 + key, name, f"与{name}结伴后即可激活。", COMPANION_AVATAR, key, sub_type=AVATAR, **shared
    )
    exteriors.put(
        key, name, f"与{name}结伴后即可激活，以{name}的样貌登台。", COMPANION_BUST, key, sub_type=FIGURE, spine_path=key, **shared
    )
    effects.put(str(key), 2, "idle", 1, f"battle/model/{key}/skeleton", 1)

exteriors.save()
effects.save()

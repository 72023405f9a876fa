#!/usr/bin/env python3
"""What players see of skills: a file of res/battle/skillCfg, which all forms of a skill show. It follows from the look
of the skill, such as "fire slashes blow": the element gives colours and sounds, the effect says who moves and what
flies. It hurts as often as the skill's description says."""

import json
import re

from table import ROOT, Table, literal

FOLDER = ROOT / "res" / "battle" / "skillCfg"
EFFECTS = json.loads((ROOT / "art" / "effects" / "effects.json").read_text(encoding="utf-8"))["effects"]

# What everybody can do has no look of its own.
PLAIN = {
    "200100": "metal fist blow", "200200": "light orb spell",
    "200300": "metal slash blow", "200400": "light burst spell",
}
ELEMENTS = {"frost": "ice", "shade": "shadow"}  # as the effects call them
RUSHES = "slash slashes thrust claw fist palm rock blades".split()  # the fighter himself hits
FLOODS = "wave whirl blaze frost rise venom vines summon".split()  # it covers the ground under the enemy
# With everything else, something flies over.

ATTACK = 9  # the frame at which a fighter begins to strike
SWING = 12  # frames until his blow lands
FLIGHT = 8  # frames
FLIGHT_WAY = 575  # of a flying thing at size 1
TALISMANS = 3000000  # their skills have numbers from here on
TALISMAN_START = 30  # by then it has flown to the middle of the screen


class Stage:
    """Where a side is hit and who stands opposite, in design units from the lower left corner."""

    def __init__(self, feet, chest, size, fighter, rise, talisman, boss=(0, 0)):
        self.feet, self.chest = feet, chest
        self.boss_feet, self.boss_chest = (feet + boss[0], chest + boss[1])
        self.size = size  # of effects; figures are 600 high
        self.fighter = fighter  # his feet and his chest
        self.rise = rise  # how he appears
        self.talisman = talisman


TOP = Stage(feet=800, chest=900, size=0.42, fighter=(400, 560), rise=365, talisman=400, boss=(-240, -210))
BOTTOM = Stage(feet=150, chest=360, size=0.72, fighter=(560, 690), rise=40, talisman=768)


class Timeline:
    """The acts against one side, by frames."""

    def __init__(self, stage):
        self.stage = stage
        self.acts = []

    def act(self, frame, kind, **fields):
        self.acts.append({"tl_idx": frame, "tl_act": kind, **fields})

    def effect(self, frame, layer, name, size, y, boss_y=None, x=320, kind="onlyForShow_atk", flip=0, **fields):
        entry = {"effname": (name,), "ani": ("animation",), "pos": (x, y), "size": (size, 0)}
        if boss_y not in (None, y):
            entry["boss_pos"] = (x, boss_y)
        if flip:
            entry["flip"] = (1,)
        self.act(frame, kind, **{layer: {"skill1": entry}}, **fields)

    def around(self, frame, side, name, **fields):
        """An effect round a figure that is hit or helped, and what of it lies under the feet."""
        stage = self.stage
        self.effect(frame, f"{side}_effct", name, stage.size, stage.feet, stage.boss_feet, **fields)
        if any(layer.get("behind") for layer in EFFECTS[name]["layers"]):
            self.effect(frame, f"{side}_effct_back", f"{name}-under", stage.size, stage.feet, stage.boss_feet)

    def fly(self, frame, element, start):
        """Arrives at the chest when `FLIGHT` has passed."""
        way = self.stage.chest - start
        boss_start = self.stage.boss_chest - way
        size = round(abs(way) / FLIGHT_WAY, 2)
        self.effect(frame, "scene_effect", f"{element}-flight", size, start, boss_start, flip=int(way < 0))

    def hurt(self, frame, number):
        x = 320 + 34 * ((number + 1) % 3 - 1)  # numbers shall not cover each other
        stage = self.stage
        self.effect(frame, "scene_effect", "spark", stage.size, stage.chest, stage.boss_chest, x, "hurt")

    def text(self):
        rows = [literal(prefixed(act)) for act in sorted(self.acts, key=lambda act: act["tl_idx"])]
        return "{\n" + ",\n".join(rows) + "\n}"


def prefixed(value):
    """All names of a timeline begin alike, but for those of the single effects."""
    if not isinstance(value, dict):
        return value
    return {name if name == "skill1" else "ED_" + name: prefixed(part) for name, part in value.items()}


def hit_frame(effect):
    return round(EFFECTS[effect]["hit"] * 30)


def attack(line, element, effect, hits, blow, height):
    """Begins when the blow lands and gives the frame of the last hit."""
    if effect in RUSHES:
        frames = [blow + 6 * i for i in range(hits)]
        for i, frame in enumerate(frames):
            name = "combo" if i % 2 else "hit"
            line.around(frame - hit_frame(name), "enemy", name, sound="hit_blow")
    elif effect in FLOODS:
        start = blow - FLIGHT
        line.around(start, "enemy", f"{element}-area", sound=f"area_{element}")
        frames = [start + hit_frame(f"{element}-area") + 5 * i for i in range(hits)]
    else:
        frames = [blow + FLIGHT + 6 * i for i in range(hits)]
        for frame in frames:
            line.fly(frame - FLIGHT, element, height)
    if effect not in FLOODS:
        name = f"{element}-strike"
        line.around(frames[-1] - hit_frame(name), "enemy", name, sound=f"hit_{element}")
    for i, frame in enumerate(frames):
        line.hurt(frame, i)
    line.act(frames[-1], "suf_atk", shake_screen="0.06;2")
    return frames[-1]


def aid(line, element, hits, start):
    effect = f"{element}-aid"
    line.around(start, "role", effect, sound=f"aid_{element}")
    first = start + hit_frame(effect)
    for i in range(hits):
        line.act(first + 6 * i, "hurt")
    return first + 6 * (hits - 1)


def timeline(stage, look, hits, is_aid, is_talisman):
    element, effect, _ = look.split()
    element = ELEMENTS.get(element, element)
    line = Timeline(stage)
    other = BOTTOM if stage is TOP else TOP
    fighter = other if is_aid else stage  # who helps stands on the side that he helps
    line.act(0, "showBegin", phase_time=8, phase_pos=(0, fighter.rise), sound=0)
    feet, height = fighter.fighter
    if is_talisman:
        start = blow = TALISMAN_START
        height = stage.talisman
    else:
        start, blow = ATTACK, ATTACK + SWING
        line.effect(3, "role_effct_back", f"cast-{element}", 0.5, feet, sound="cast")
    line.act(start, "atk")
    last = aid(line, element, hits, blow) if is_aid else attack(line, element, effect, hits, blow, height)
    if effect in FLOODS and not is_aid and stage is TOP:
        line.act(start, "pullBegin", phase_time=6, pull_size=1.12)
        line.act(last + 4, "pullEnd", phase_time=8, pull_size=1)
    end = max(last + 10, TALISMAN_START + 30 if is_talisman else 0)
    line.act(end, "showEnd", phase_time=8)
    line.act(end + 12, "next_skill")
    return line.text()


def core(description):
    """What a skill's first form does, without the story."""
    return description.rsplit("。", 1)[-1].split("；")[0]


def hits_of(text):
    times = re.search(r"(\d+)次\d+%", text)
    return int(times[1]) if times else max(1, len(re.findall(r"%(?:物理|法术)伤害", text)))


FOLDER.mkdir(parents=True, exist_ok=True)
for skill in Table("SkillConfig").records():
    show, does = skill["skill_show"], core(skill["desc"])
    if skill["id"] != show:
        continue
    is_aid = "伤害" not in does and "敌方" not in does
    parts = (PLAIN.get(show) or skill["look"], hits_of(does), is_aid, int(show) >= TALISMANS)
    lists = [f"{name}={timeline(stage, *parts)}" for name, stage in (("self_timelines", TOP), ("enemy_timelines", BOTTOM))]
    (FOLDER / f"{show}.elua").write_text("{\n" + ",\n".join(lists) + "\n}\n", encoding="utf-8")

#!/usr/bin/env python3
"""Skills in all their forms. They are written once, in skills.csv, under the number of their first form: numbers in
{braces} grow from form to form, and later forms do more. Fights follow the descriptions: they are made of the phrases
that `SkillEffect` of the local server knows, after a story or a colon."""

import csv
import pathlib
import re

from table import Table


class Kind:
    def __init__(self, owner, forms, growth, more=()):
        self.owner = owner  # the first form's number by this is who has the skill
        self.forms = forms  # what is added to the first number, and the quality
        self.growth = growth
        self.more = more  # the forms from which it does more, and most


# A companion's forms come with its breakthroughs, a talisman's with its stars; monsters use better ones in later chapters.
COMPANION = Kind(100, [(10 * n, n + 1) for n in range(5)], 0.12, (3, 5))
MONSTER = Kind(100, [(10 * n, 2 * n + 1) for n in range(3)], 0.15)
TALISMAN = Kind(1000, [(100 * (n % 5) + n // 5, n // 2 + 1) for n in range(10)], 0.06, (3, 6))

SHOWS = {210300: 250100}  # its brush raises the same wave; all others have a show of their own


def kind_of(skill):
    return COMPANION if skill < 300000 else MONSTER if skill < 1000000 else TALISMAN


def describe(skill, kind, form):
    def grown(number):
        return str(round(int(number[1]) * (1 + kind.growth * (form - 1))))

    extras = [extra for start, extra in zip(kind.more, (skill["more"], skill["most"])) if form >= start]
    return re.sub(r"\{(\d+)\}", grown, "；".join([skill["desc"], *extras]))


table = Table("SkillConfig")
with open(pathlib.Path(__file__).with_suffix(".csv"), encoding="utf-8", newline="") as file:
    skills = list(csv.DictReader(file))
for skill in skills:
    first = int(skill["skill"])
    kind = kind_of(first)
    owner = str(first // kind.owner)
    for form, (step, quality) in enumerate(kind.forms, 1):
        table.put(
            first + step,
            lv=form,
            damage_type=skill["damage_type"],
            skill_show=SHOWS.get(first, first),
            skill_id=owner,
            name=skill["name"],
            desc=describe(skill, kind, form),
            icon=owner,
            icon2=owner,
            quality=quality,
            look=skill["look"] if form == 1 else "",
        )
table.save()

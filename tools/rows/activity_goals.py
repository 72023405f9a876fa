#!/usr/bin/env python3
"""Contents of activities that ask for the same thing again, for more each time. They stand in activity_goals.csv, with
the rewards of the first step; the second gives twice as much, the third three times, and so on. `event` is what the
server counts, as in the tables of tasks; `state` marks what is reached, not done again."""

import csv
import pathlib

from table import Table


def numbers(words, sign=None):
    return [int(word) for word in words.split(sign)]


activities = Table("ActivityConfig")
contents = Table("ActivityContentConfig")
stages = Table("DungeonConfig").rows
STAGE = 1  # the event of having beaten one; players know stages by their names
made = {}
with open(pathlib.Path(__file__).with_suffix(".csv"), encoding="utf-8", newline="") as file:
    for goal in csv.DictReader(file):
        rewards = [numbers(reward, ":") for reward in goal["rewards"].split()]
        extra = dict([goal["extra"].split("=")]) if goal["extra"] else {}
        for place, step in enumerate(numbers(goal["steps"])):
            key = int(goal["first"]) + place
            made.setdefault(goal["activity"], []).append(key)
            contents.put(
                id=key,
                activity_id=int(goal["activity"]),
                type=1,
                order=place + 1,
                desc=goal["text"] % (stages[str(step)][1] if int(goal["event"]) == STAGE else step),
                value=[*numbers(goal["param"]), step],
                award=[(type, id, amount * (place + 1)) for type, id, amount in rewards],
                Goto=numbers(goal["way"]),
                event=int(goal["event"]),
                stat_type=2 if goal["state"] else 1,
                **extra,
            )
for activity, keys in made.items():
    activities.put(int(activity), like=activities.rows[activity], content=keys)
activities.save()
contents.save()

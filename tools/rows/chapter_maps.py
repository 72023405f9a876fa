#!/usr/bin/env python3
"""The layouts of the chapters' maps, one for each number of stages: where the stages stand, as the pictures of the maps have
it, and the stepping stones from each to the next."""

import json

from chapters import CHAPTERS
from table import ROOT

places = json.loads((ROOT / "art" / "places" / "areas.json").read_text(encoding="utf-8"))["stages"]
BELOW_ROAD = 18  # how far a road's picture reaches below its lower end


def position(stage):
    """Where stage number `stage` stands, from 0."""
    return places["first"] + places["step"] * stage, places["rises"][stage % len(places["rises"])]


def layout(stages):
    width = 2 * places["first"] + places["step"] * (stages - 1)
    lines = [
        f"<!-- The map of a chapter with {stages} stages. tools/rows/chapter_maps.py makes it. -->",
        f'<panel width="{width}" height="{places["height"]}">',
        '  <panel name="panMap" left="0" right="0" top="0" bottom="0">',
        '    <image name="ImgMap" cut="0 8 0 540" left="0" right="0" top="0" bottom="0"/>',
        '    <panel name="panRoad" left="0" right="0" top="0" bottom="0">',
    ]
    for stage in range(stages - 1):
        (x, y), (_, next_y) = position(stage), position(stage + 1)
        road, foot = stage % len(places["rises"]) + 1, min(y, next_y) - BELOW_ROAD
        lines.append(
            f'      <image name="ImgLine{stage + 1}" src="gameres/dungeon/road-{road}.png" anchor="0 0" x="{x}" y="{foot}"/>'
        )
    for stage in range(stages):
        x, y = position(stage)
        lines.append(
            f'      <include src="ui/dungeon/stage.xml" name="panStage{stage + 1}" number="{stage + 1}" x="{x}" y="{y}"/>'
        )
    lines += [
        "    </panel>",
        '    <include src="ui/dungeon/walker.xml" name="panRole" x="{}" y="{}"/>'.format(*position(0)),
        "  </panel>",
        "</panel>",
    ]
    return "\n".join(lines) + "\n"


for stages in {len(chapter.places.split()) for chapter in CHAPTERS}:
    path = ROOT / "res" / "ui" / "dungeon" / f"CCDupMap{stages}Ex.xml"
    path.write_text(layout(stages), encoding="utf-8")

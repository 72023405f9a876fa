#!/usr/bin/env python3
"""Scenery of the world map: its pieces, templates of 10 × 10 tiles composed of them, and the grid that lays them out."""

import math
import random

from table import FOLDER, Table

# Where scenery may stand in a template: areas' borders run along its outermost tiles.
FIRST, LAST = 2, 9
TILE = 106

# Flat pieces are drawn first, then low ones; tall ones hide what stands behind them.
FLAT, LOW, TALL = 1, 2, 3
LETTERS = {FLAT: "d", LOW: "z", TALL: "g"}
ORDER = {FLAT: 2, LOW: 3, TALL: 0}
# Drawing: layer, how far it keeps others off, in tiles, and how many tiles a side it blocks.
PIECES = {
    "flowers": (FLAT, 0.4, 0), "grass": (FLAT, 0.4, 0), "reeds": (FLAT, 0.3, 0), "bush": (FLAT, 0.3, 0),
    "rock": (FLAT, 0.3, 0), "pond": (FLAT, 0.5, 1), "lotus": (FLAT, 0.5, 1),
    "rocks": (LOW, 0.5, 1), "hill": (LOW, 0.6, 1), "scholar": (LOW, 0.35, 1), "crystal": (LOW, 0.4, 1),
    "pine": (TALL, 0.4, 1), "pines": (TALL, 0.6, 1), "tree": (TALL, 0.3, 1), "grove": (TALL, 0.7, 1),
    "willow": (TALL, 0.35, 1), "plum": (TALL, 0.35, 1), "bare": (TALL, 0.3, 1), "bamboo": (TALL, 0.35, 1),
    "peak": (TALL, 0.6, 1), "peaks": (TALL, 1.0, 2), "ruin": (TALL, 0.6, 1), "stele": (TALL, 0.3, 0),
    "lantern": (TALL, 0.3, 0), "halberds": (TALL, 0.4, 0), "mist": (TALL, 0.8, 0), "cloud": (TALL, 0.7, 0),
}  # fmt: skip
BUTTERFLIES = (1, 4, 6)  # the areas where they live

# What grows in an area: in woods, on stony ground, by the water, and scattered everywhere. Earlier is more frequent.
LANDS = {
    1: (["pine", "grove", "tree", "pines"], ["rocks", "hill", "peak"], ["pond", "willow", "reeds"], ["grass", "flowers", "bush", "rock"]),
    2: (["bare", "pine", "bare", "grove"], ["rocks", "stele", "scholar", "peak"], ["pond", "reeds", "bare"], ["mist", "lantern", "grass", "rock"]),
    3: (["bare", "tree", "grove"], ["rocks", "hill", "halberds", "peak"], ["rocks", "bare", "halberds"], ["halberds", "rock", "grass", "bush"]),
    4: (["willow", "bamboo", "tree", "grove"], ["scholar", "rocks", "hill"], ["lotus", "pond", "reeds", "willow"], ["reeds", "flowers", "grass", "bush"]),
    5: (["pine", "bamboo", "tree"], ["crystal", "scholar", "rocks", "peak"], ["pond", "crystal", "reeds"], ["mist", "rock", "grass", "stele"]),
    6: (["plum", "tree", "plum", "grove"], ["peak", "scholar", "hill"], ["lotus", "plum", "pond"], ["flowers", "cloud", "lantern", "bush"]),
    7: (["pine", "pines", "plum"], ["peak", "crystal", "scholar"], ["lotus", "pine", "crystal"], ["cloud", "mist", "cloud", "stele"]),
}  # fmt: skip
# The landmarks that give a template its face: what stands in the middle of it, and the field around.
WOOD, STONE, WATER, SCATTERED = range(4)
LANDMARKS = [
    (["peaks"], STONE),
    (["pond", "lotus", "pond"], WATER),
    (["ruin", "stele"], WOOD),
    (["grove", "grove", "pines"], WOOD),
    (["peaks", "peak"], WOOD),
    (["lotus", "scholar"], WATER),
    (["ruin", "lantern"], STONE),
    (["hill", "rocks"], STONE),
]

# The cells that hold a cave, 3 × 3 tiles that nobody may settle on: area, and the cave's first tile in the template.
CAVES = {(20, 32): (2, 2), (20, 12): (3, 2), (28, 20): (4, 2), (15, 20): (5, 6)}
# Cells of an area's outermost ring.
AREA_STARTS = {1: 1, 2: 6, 3: 10, 4: 13, 5: 15, 6: 17, 7: 19}
CELLS = 40
# The first rows of the grid, whose five templates come again and again.
FIRST_TEMPLATES = [17, 18, 19, 20, 21]
FIRST_ROWS = [(17, 18, 19, 21, 20), (20, 21, 20, 17, 21), (19, 17, 18, 19, 17), (17, 18, 19, 21, 20)]
BLOCKED = 16  # a template without free ground
TEMPLATES = 10  # of an area


def piece_id(area, drawing):
    layer = PIECES[drawing][0]
    place = [name for name, piece in PIECES.items() if piece[0] == layer].index(drawing) + 1
    return area * 1000 + layer * 100 + place


def foot(x, y, radius):
    """Where a piece's picture stands: on its lower edge, in front of the middle of its ground."""
    return x + radius * 0.7, y + radius * 0.7


def tile_of(value):
    """The tile that a place counts to: what stands up to 10 pixels past a tile's end still does."""
    return math.ceil(value - 10 / TILE)


class Noise:
    """Slow waves over a template, from 0 to 1: one every 3.5 tiles."""

    WAVE = 3.5

    def __init__(self, chance):
        self.heights = [[chance.random() for _ in range(5)] for _ in range(5)]

    def at(self, x, y):
        column, row = int(x / self.WAVE), int(y / self.WAVE)
        right, down = (0.5 - math.cos(math.pi * (value / self.WAVE % 1)) / 2 for value in (x, y))
        near, far = (
            self.heights[column + step][row] * (1 - down) + self.heights[column + step][row + 1] * down for step in (0, 1)
        )
        return near * (1 - right) + far * right


class Template:
    def __init__(self, seed, area, blocked=(), taken=()):
        self.chance = random.Random(seed)
        self.area = area
        self.placed = []  # drawing, and the middle of the ground that it stands on
        self.blocked = set(blocked)
        self.taken = set(taken)  # ground to keep free of scenery

    def pick(self, choices):
        """One of the list; the first is the most frequent."""
        return choices[int(len(choices) * self.chance.random() ** 1.5)]

    def place(self, drawing, x, y, spacing=1.0):
        """Puts a piece down, by the middle of its ground, where there is room for it."""
        _, radius, side = PIECES[drawing]
        fills_tiles = side and radius >= 0.5
        if fills_tiles:
            x, y = (math.floor(value) + side % 2 / 2 for value in (x, y))
        last = [tile_of(value) for value in foot(x, y, radius)]
        covered = {(last[0] - dx, last[1] - dy) for dx in range(max(1, side)) for dy in range(max(1, side))}
        if any(not FIRST <= value <= LAST for tile in covered for value in tile):
            return False
        if covered & (self.taken | self.blocked if fills_tiles else self.taken):
            return False
        for other, other_x, other_y in self.placed:
            if math.dist((x, y), (other_x, other_y)) < (radius + PIECES[other][1]) * spacing:
                return False
        self.placed.append((drawing, x, y))
        if side:
            self.blocked |= covered
        return True

    def anywhere(self):
        return tuple(FIRST - 1 + self.chance.random() * (LAST - FIRST + 1) for _ in range(2))

    def compose(self, landmark, blocked, pieces):
        """A landmark, fields of one kind each with open ground between them, and a little everywhere."""
        drawings, around = landmark
        middle = 4 + 2.5 * self.chance.random(), 4 + 2.5 * self.chance.random()
        for drawing in drawings:
            for reach in range(40):
                if self.place(drawing, *(value + (self.chance.random() - 0.5) * reach / 8 for value in middle), spacing=0.8):
                    break
        waves = Noise(self.chance), Noise(self.chance)
        land = LANDS[self.area]
        for _ in range(4000):
            if len(self.blocked) >= blocked:
                break
            x, y = self.anywhere()
            first, second = (wave.at(x, y) for wave in waves)
            near = math.dist((x, y), middle) < 2.2
            field = around if near else WOOD if first > 0.58 else STONE if second > 0.62 else WATER if first < 0.3 else None
            if field is not None:
                self.place(self.pick(land[field]), x, y, 0.8 if field == WOOD else 1.0)
        for _ in range(4000):
            if len(self.placed) >= pieces:
                break
            self.place(self.pick(land[SCATTERED]), *self.anywhere())
        return self

    def text(self, key):
        """In the form that the map's editor writes."""
        lines = [f"M[{key}] = ", "    {", f"        id = {key},"]
        lines.append("        block = {" + "".join(f"[{x * 1000 + y}] = 1," for x, y in sorted(self.blocked)) + "},")
        lines.append("        element = {")
        # What stands in front comes later.
        for guid, (drawing, x, y) in enumerate(sorted(self.placed, key=lambda piece: piece[1] + piece[2]), 1):
            x, y = foot(x, y, PIECES[drawing][1])
            element = f"guid = {guid},element_id = {piece_id(self.area, drawing)}, posX = {x * TILE:.2f}, posY = {y * TILE:.2f}"
            lines.append(f"            {{{element}}},")
        return "\n".join([*lines, "        },", "    }"])


def pieces():
    table = Table("SlgMapElementConfig")
    for area in LANDS:
        for drawing, (layer, _, side) in PIECES.items():
            key = piece_id(area, drawing)
            covered = [[-dx, -dy] for dx in range(side) for dy in range(side)]
            butterfly = f"slg_hudie{key % 3 + 1}" if layer == FLAT and area in BUTTERFLIES else ""
            table.put(key, str(key), 1, area, 0, ORDER[layer], covered, [0, 0], f"slg_elem{area}_{LETTERS[layer]}_{100 + key % 100}", butterfly, drawing)
    table.save()


def area_of(x, y):
    """The area of a cell: they lie in each other like boxes."""
    depth = min(x, y, CELLS + 1 - x, CELLS + 1 - y)
    return max(area for area, start in AREA_STARTS.items() if start <= depth)


def square(first, side):
    return {(first + dx, first + dy) for dx in range(side) for dy in range(side)}


def templates():
    """The templates by key; those of caves apart, as each has its one place."""
    made = {BLOCKED: Template(0, 0, square(1, 10))}
    for area in LANDS:
        keys = FIRST_TEMPLATES if area == 1 else []
        keys = keys + [area * 100 + number for number in range(len(keys) + 1, TEMPLATES + 1)]
        for number, key in enumerate(keys):
            made[key] = Template(key, area).compose(LANDMARKS[number % len(LANDMARKS)], 19 - number % 4, 20 + number % 5)
    caves = {}
    for cell, (area, tile) in CAVES.items():
        key = area * 100 + 50
        caves[cell] = key
        made[key] = Template(key, area, square(tile, 3), square(tile - 1, 5)).compose(LANDMARKS[WOOD], 20, 18)
    return made, caves


def grid(made, caves):
    """Neighbours never look alike."""
    chance = random.Random(7)
    cells = {}
    for y in range(1, CELLS + 1):
        for x in range(1, CELLS + 1):
            if y <= len(FIRST_ROWS):
                cells[x, y] = FIRST_ROWS[y - 1][(x - 1) % 5]
            elif (x, y) in caves:
                cells[x, y] = caves[x, y]
            else:
                area = area_of(x, y)
                near = {cells.get((x + dx, y + dy)) for dx, dy in ((-1, 0), (-2, 0), (-1, -1), (0, -1), (1, -1), (0, -2))}
                near.update(caves.values())
                fitting = [key for key, template in made.items() if template.area == area and key not in near]
                cells[x, y] = fitting[int(len(fitting) * chance.random())]
    table = Table("SlgMapConfig")
    for y in range(1, CELLS + 1):
        table.put(y, *(cells[x, y] for x in range(1, CELLS + 1)))
    table.save()


pieces()
made, caves = templates()
grid(made, caves)
text = "\n".join(["local M = {}", *(template.text(key) for key, template in sorted(made.items())), "return M"])
(FOLDER / "SlgMapTemplte.lua").write_text(text, encoding="utf-8")

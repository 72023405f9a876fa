#!/usr/bin/env python3
"""Scenery of the world map: its pieces, the templates of 10 × 10 tiles composed of them, and their grid."""

import math
import random

from table import FOLDER, Table

TILE = 106  # map pixels
FIRST, LAST = 2, 9  # tiles of a template where scenery may stand: along the outermost run the areas' borders

# Flat pieces are drawn first, then low ones; tall ones hide what stands behind them.
FLAT, LOW, TALL = 1, 2, 3
ORDERS = {FLAT: 2, LOW: 3, TALL: 0}
LETTERS = {FLAT: "d", LOW: "z", TALL: "g"}
# By drawing: layer, how far the piece keeps others off, in tiles, and how many tiles a side it blocks.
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

# What an area has in its woods, on stony ground, by the water, and scattered everywhere. Earlier is more frequent.
WOOD, STONE, WATER, SCATTERED = range(4)
LANDS = {
    1: ("pine grove tree pines", "rocks hill peak", "pond willow reeds", "grass flowers bush rock"),
    2: ("bare pine bare grove", "rocks stele scholar peak", "pond reeds bare", "mist lantern grass rock"),
    3: ("bare tree grove", "rocks hill halberds peak", "rocks bare halberds", "halberds rock grass bush"),
    4: ("willow bamboo tree grove", "scholar rocks hill", "lotus pond reeds willow", "reeds flowers grass bush"),
    5: ("pine bamboo tree", "crystal scholar rocks peak", "pond crystal reeds", "mist rock grass stele"),
    6: ("plum tree plum grove", "peak scholar hill", "lotus plum pond", "flowers cloud lantern bush"),
    7: ("pine pines plum", "peak crystal scholar", "lotus pine crystal", "cloud mist cloud stele"),
}
# What gives a template its face, and the field around it.
LANDMARKS = [
    ("peaks", STONE),
    ("pond lotus pond", WATER),
    ("ruin stele", WOOD),
    ("grove grove pines", WOOD),
    ("peaks peak", WOOD),
    ("lotus scholar", WATER),
    ("ruin lantern", STONE),
    ("hill rocks", STONE),
]

CELLS = 40  # a side of the grid
AREA_STARTS = {1: 1, 2: 6, 3: 10, 4: 13, 5: 15, 6: 17, 7: 19}  # the first cell of each area
TEMPLATES = 10  # of each area
BLOCKED = 16  # the template without free ground
# The first templates of the first area, and how the first rows of the grid repeat them.
FIRST_TEMPLATES = [17, 18, 19, 20, 21]
FIRST_ROWS = [(17, 18, 19, 21, 20), (20, 21, 20, 17, 21), (19, 17, 18, 19, 17), (17, 18, 19, 21, 20)]
# The cells that hold a cave: their area, and the first of the 3 × 3 tiles that nobody may settle on.
CAVES = {(20, 32): (2, 2), (20, 12): (3, 2), (28, 20): (4, 2), (15, 20): (5, 6)}


def piece_id(area, drawing):
    layer = PIECES[drawing][0]
    place = [name for name, piece in PIECES.items() if piece[0] == layer].index(drawing) + 1
    return area * 1000 + layer * 100 + place


def foot(middle, radius):
    """Where a piece's picture stands: on its lower edge, in front of the middle of its ground."""
    return [value + radius * 0.7 for value in middle]


def tile_of(value):
    """The tile that a place counts to: what stands up to 10 pixels past a tile's end still does."""
    return math.ceil(value - 10 / TILE)


def square(first, side):
    return {(first + dx, first + dy) for dx in range(side) for dy in range(side)}


class Waves:
    """Slow waves over a template, from 0 to 1: one every 3.5 tiles."""

    LENGTH = 3.5

    def __init__(self, chance):
        self.heights = [[chance.random() for _ in range(5)] for _ in range(5)]

    def at(self, x, y):
        column, row = int(x / self.LENGTH), int(y / self.LENGTH)
        right, down = (0.5 - math.cos(math.pi * (value / self.LENGTH % 1)) / 2 for value in (x, y))

        def edge(heights):
            return heights[row] * (1 - down) + heights[row + 1] * down

        return edge(self.heights[column]) * (1 - right) + edge(self.heights[column + 1]) * right


class Template:
    def __init__(self, key, area, blocked=(), reserved=()):
        self.key = key
        self.area = area
        self.chance = random.Random(key)
        self.blocked = set(blocked)
        self.reserved = set(reserved)  # kept free of scenery
        self.placed = []  # drawing, and the middle of the ground that it stands on

    def place(self, drawing, middle, spacing=1.0):
        """Puts a piece down where there is room for it."""
        _, radius, side = PIECES[drawing]
        fills_tiles = side and radius >= 0.5
        if fills_tiles:
            middle = [math.floor(value) + side % 2 / 2 for value in middle]
        x, y = map(tile_of, foot(middle, radius))
        covered = {(x - dx, y - dy) for dx in range(side or 1) for dy in range(side or 1)}
        if any(not FIRST <= value <= LAST for tile in covered for value in tile):
            return False
        if covered & self.reserved or fills_tiles and covered & self.blocked:
            return False
        for other, place in self.placed:
            if math.dist(middle, place) < (radius + PIECES[other][1]) * spacing:
                return False
        self.placed.append((drawing, middle))
        if side:
            self.blocked |= covered
        return True

    def places(self):
        """Places at random, more than a template can need."""
        for _ in range(5000):
            yield [FIRST - 1 + self.chance.random() * (LAST - FIRST + 1) for _ in range(2)]

    def pick(self, drawings):
        drawings = drawings.split()
        return drawings[int(len(drawings) * self.chance.random() ** 1.5)]

    def compose(self, landmark, blocked, pieces):
        """A landmark, fields of one kind each with open ground between them, and a little everywhere."""
        drawings, around = landmark
        middle = [4 + 2.5 * self.chance.random() for _ in range(2)]
        for drawing in drawings.split():
            for reach in range(40):
                if self.place(drawing, [value + (self.chance.random() - 0.5) * reach / 8 for value in middle], 0.8):
                    break

        wood, stone = Waves(self.chance), Waves(self.chance)

        def field(place):
            if math.dist(place, middle) < 2.2:
                return around
            if wood.at(*place) > 0.58:
                return WOOD
            if stone.at(*place) > 0.62:
                return STONE
            return WATER if wood.at(*place) < 0.3 else None

        for place in self.places():
            if len(self.blocked) >= blocked:
                break
            kind = field(place)
            if kind is not None:
                self.place(self.pick(LANDS[self.area][kind]), place, 0.8 if kind == WOOD else 1.0)
        for place in self.places():
            if len(self.placed) >= pieces:
                break
            self.place(self.pick(LANDS[self.area][SCATTERED]), place)
        return self

    def text(self):
        """In the form that the map's editor writes."""
        lines = [f"M[{self.key}] = ", "    {", f"        id = {self.key},"]
        lines.append("        block = {" + "".join(f"[{x * 1000 + y}] = 1," for x, y in sorted(self.blocked)) + "},")
        lines.append("        element = {")
        # What stands in front comes later.
        for guid, (drawing, middle) in enumerate(sorted(self.placed, key=lambda piece: sum(piece[1])), 1):
            x, y = (value * TILE for value in foot(middle, PIECES[drawing][1]))
            element = piece_id(self.area, drawing)
            lines.append(f"            {{guid = {guid},element_id = {element}, posX = {x:.2f}, posY = {y:.2f}}},")
        return "\n".join([*lines, "        },", "    }"])


def make_pieces():
    table = Table("SlgMapElementConfig")
    for area in LANDS:
        for drawing, (layer, _, side) in PIECES.items():
            key = piece_id(area, drawing)
            table.put(
                key,
                name=str(key),
                type=1,
                group=area,
                isFlip=0,
                zOrder=ORDERS[layer],
                block=[[-dx, -dy] for dx in range(side) for dy in range(side)],
                offset=[0, 0],
                pathName=f"slg_elem{area}_{LETTERS[layer]}_{100 + key % 100}",
                spineName=f"slg_hudie{key % 3 + 1}" if layer == FLAT and area in BUTTERFLIES else "",
                look=f"piece {drawing} {area}",
            )
    table.save()


def make_templates():
    """The templates of each area, and that of each cave's cell."""
    areas = {}
    for area in LANDS:
        keys = FIRST_TEMPLATES if area == 1 else []
        keys = keys + [area * 100 + number for number in range(len(keys) + 1, TEMPLATES + 1)]
        areas[area] = [
            Template(key, area).compose(LANDMARKS[number % len(LANDMARKS)], 19 - number % 4, 20 + number % 5)
            for number, key in enumerate(keys)
        ]
    caves = {
        cell: Template(area * 100 + 50, area, square(first, 3), square(first - 1, 5)).compose(LANDMARKS[3], 20, 18)
        for cell, (area, first) in CAVES.items()
    }
    blocked = Template(BLOCKED, 1, square(1, 10))
    templates = [blocked, *(template for area in areas.values() for template in area), *caves.values()]
    text = "\n".join(template.text() for template in sorted(templates, key=lambda template: template.key))
    (FOLDER / "SlgMapTemplte.lua").write_text(f"local M = {{}}\n{text}\nreturn M", encoding="utf-8")
    return areas, caves


def area_of(x, y):
    """The area of a cell: they lie in each other like boxes."""
    depth = min(x, y, CELLS + 1 - x, CELLS + 1 - y)
    return max(area for area, start in AREA_STARTS.items() if start <= depth)


def make_grid(areas, caves):
    """Neighbours never look alike."""
    chance = random.Random(7)
    cells = {}
    for y in range(1, CELLS + 1):
        for x in range(1, CELLS + 1):
            if y <= len(FIRST_ROWS):
                cells[x, y] = FIRST_ROWS[y - 1][(x - 1) % 5]
            elif (x, y) in caves:
                cells[x, y] = caves[x, y].key
            else:
                steps = [(-1, 0), (-2, 0), (-1, -1), (0, -1), (1, -1), (0, -2)]
                near = [cells.get((x + dx, y + dy)) for dx, dy in steps]
                fitting = [template.key for template in areas[area_of(x, y)] if template.key not in near]
                cells[x, y] = fitting[int(len(fitting) * chance.random())]
    table = Table("SlgMapConfig")
    for y in range(1, CELLS + 1):
        table.put(y, *(cells[x, y] for x in range(1, CELLS + 1)))
    table.save()


make_pieces()
make_grid(*make_templates())

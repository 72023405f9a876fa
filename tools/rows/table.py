"""Reads and writes the data tables of res/config, for the scripts that make rows by rule."""

import csv
import pathlib

ROOT = pathlib.Path(__file__).resolve().parents[2]
FOLDER = ROOT / "res" / "config"


def literal(value):
    """A value as it stands inside a list: texts in quotes, lists and records in braces."""
    if isinstance(value, dict):
        return "{" + ",".join(f"{name}={literal(item)}" for name, item in value.items()) + "}"
    if isinstance(value, (list, tuple)):
        return "{" + ",".join(literal(item) for item in value) + "}"
    if isinstance(value, str):
        return '"' + value.replace("\\", "\\\\").replace('"', '\\"') + '"'
    return number(value)


def number(value):
    return str(int(value)) if value == int(value) else repr(value)


class Table:
    """The rows of one table by key, as texts. Rows that a script doesn't put stay as they are."""

    def __init__(self, name):
        self.path = FOLDER / f"{name}.csv"
        with open(self.path, encoding="utf-8", newline="") as file:
            self.names, self.kinds, *rows = csv.reader(file)
        self.rows = {row[0]: row for row in rows}

    def records(self):
        """The rows as texts by column."""
        return [dict(zip(self.names, row)) for row in self.rows.values()]

    def drop(self, keys):
        for key in keys:
            self.rows.pop(str(key), None)

    def put(self, *values, like=None, **cells):
        """Makes a row, or makes it anew: in the order of the columns, by name, or both. What isn't given is empty, or
        as in the row `like`."""
        row = [self._cell(value, kind) for value, kind in zip(values, self.kinds)]
        row += (like or [""] * len(self.names))[len(row):]
        for name, value in cells.items():
            column = self.names.index(name)
            row[column] = self._cell(value, self.kinds[column])
        self.rows[row[0]] = row

    def _cell(self, value, kind):
        if value is None or value == [] or value == ():
            return ""
        if isinstance(value, str):
            return literal(value) if kind.startswith("any") else value
        return literal(value)

    def save(self):
        with open(self.path, "w", encoding="utf-8", newline="") as file:
            writer = csv.writer(file, lineterminator="\n")
            writer.writerows([self.names, self.kinds])
            rows = self.rows.values()
            writer.writerows(sorted(rows, key=lambda row: int(row[0])) if self.kinds[0].startswith("int") else rows)

"""Curves that several tables grow by."""


def castle_price(level):
    """Spring water, and as many leaves, for the castle's next level. The whole city is priced by it."""
    return 2800 * 1.4 ** (level - 1)


def castle_time(level):
    """Seconds for the castle's next level: minutes at first, ten days before the top."""
    return {1: 280, 2: 600, 3: 1200}.get(level) or 3600 * 1.245 ** (level - 4)


def neat(value, digits=2):
    """A number as players like to read it: only its first digits count."""
    value = round(value)
    step = 10 ** max(0, len(str(value)) - digits)
    return (value + step // 2) // step * step


def between(first, last, share, bend=1.0):
    """From the first to the last as the share goes from 0 to 1; a bend above 1 keeps the beginning flat."""
    return first + (last - first) * share**bend


def spoken(value):
    """12000 as 1.2万."""
    return str(value) if value < 10000 else f"{value / 10000:g}万"

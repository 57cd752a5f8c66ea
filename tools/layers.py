#!/usr/bin/env python3
"""Each layer includes itself and those before it in this list. Names every include that breaks the rule."""
import pathlib
import re
import sys

LAYERS = ["engine", "foundation", "gamedata", "model", "cars", "world", "backend", "ui", "app"]

root = pathlib.Path(__file__).resolve().parent.parent / "src"
wrong = []
for file in sorted(root.rglob("*.*")):
    layer = file.relative_to(root).parts[0]
    if layer not in LAYERS or file.suffix not in (".h", ".cpp"):
        continue
    for number, line in enumerate(file.read_text().splitlines(), 1):
        match = re.match(r'#include "([a-z]+)/', line)
        if match and match[1] in LAYERS and LAYERS.index(match[1]) > LAYERS.index(layer):
            wrong.append(f"{file.relative_to(root.parent)}:{number}: {layer} must not know {match[1]}")
print(*wrong, sep="\n", end="\n" if wrong else "")
sys.exit(bool(wrong))

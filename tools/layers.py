#!/usr/bin/env python3
"""Names every include that breaks the order of src/modules.txt, and every folder that does not stand there."""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parent.parent
lines = [line.split() for line in (root / "src/modules.txt").read_text().splitlines() if line and line[0] != "#"]
level = {module: number for number, line in enumerate(lines) for module in line}

wrong = [f"src/{folder.name} does not stand in src/modules.txt"
         for folder in sorted((root / "src").iterdir()) if folder.is_dir() and folder.name not in level]
for module in level:
    home = root / "src" / module if (root / "src" / module).exists() else root / module
    for file in sorted(home.rglob("*.*")):
        if file.suffix not in (".h", ".cpp"):
            continue
        for number, line in enumerate(file.read_text().splitlines(), 1):
            match = re.match(r'#include "([a-z]+)/(.*)"', line)
            if not match or match[1] not in level or match[1] == module:
                continue
            place = f"{file.relative_to(root)}:{number}:"
            if level[match[1]] > level[module]:
                wrong.append(f"{place} {module} must not know {match[1]}")
            elif level[match[1]] == level[module] and "/" in match[2] and "tests" not in file.parts:
                wrong.append(f"{place} {match[1]}/{match[2]} is an inner header of {match[1]}")
print(*wrong, sep="\n", end="\n" if wrong else "")
sys.exit(bool(wrong))

#!/usr/bin/env python3
"""Names every include that breaks the order of src/modules.txt, every folder that does not stand there, and files that
know each other in a ring."""
import graphlib
import pathlib
import re
import sys

if "--help" in sys.argv:
    sys.exit(print(__doc__))
root = pathlib.Path(__file__).resolve().parent.parent
level, folders = {}, {}  # of each part; of each part that orders its folders, the folders' levels
knows = {}  # what each header includes, with the source that goes with it
for number, line in enumerate((root / "src/modules.txt").read_text().splitlines()):
    if line.startswith(" "):
        folders.setdefault(part, {}).update((folder, number) for folder in line.split())
    elif line and line[0] != "#":
        level.update((part := module, number) for module in line.split())

wrong = []
for home, known in [("", level)] + list(folders.items()):
    for folder in sorted((root / "src" / home).iterdir()):
        if folder.is_dir() and folder.name not in known and folder.name != "tests":
            wrong.append(f"{folder.relative_to(root)} does not stand in src/modules.txt")

for module in level:
    home = root / "src" / module if (root / "src" / module).exists() else root / module
    for file in sorted(home.rglob("*.*")):
        if file.suffix not in (".h", ".cpp"):
            continue
        inner, own = folders.get(module, {}), file.relative_to(home).parts[0]
        unit = f"{module}/{file.relative_to(home).with_suffix('')}"
        for number, line in enumerate(file.read_text().splitlines(), 1):
            match = re.match(r'#include "([a-z]+)/(.*)"', line)
            if not match or match[1] not in level:
                continue
            header = f"{match[1]}/{match[2]}".removesuffix(".h")
            if number == 1 and pathlib.Path(header).name == file.stem:
                unit = header
            elif "tests" not in file.parts:
                knows.setdefault(unit, []).append(header)
            place, other = f"{file.relative_to(root)}:{number}:", match[2].split("/")[0]
            if not any((root / top / match[1] / match[2]).exists() for top in ("src", "")):
                wrong.append(f"{place} there is no {match[1]}/{match[2]}")
            elif match[1] == module:
                if inner.get(other, 0) > inner.get(own, 1e9):
                    wrong.append(f"{place} {module}/{own} must not know {module}/{other}")
            elif level[match[1]] >= level[module]:
                wrong.append(f"{place} {module} must not know {match[1]}")
            elif level[match[1]] > level["shell"] and "/" in match[2] and "tests" not in file.parts:
                wrong.append(f"{place} {match[1]}/{match[2]} is an inner header of {match[1]}")
try:
    graphlib.TopologicalSorter(knows).prepare()
except graphlib.CycleError as ring:
    wrong.append("These know each other in a ring: " + ", ".join(ring.args[1][1:]))
print(*wrong, sep="\n", end="\n" if wrong else "")
sys.exit(bool(wrong))

#!/usr/bin/env python3
"""Writes the table behind cook::SourcesOf: for each source of the cooker a hash of all that its work depends on, which
is what it includes, with the sources of those headers, from the parts that decide what is cooked and how cars drive.

A header's sources are the one of its name beside or below it, and those without a header of their own that include it
in its folder. Where drives begin, so do the types that their templates name."""
import functools
import hashlib
import pathlib
import re
import sys

FOLLOWED = ("cooker/", "src/cars/", "src/driving/", "src/races/", "src/engine/physics/", "src/gamedata/authoring/",
            "src/model/RaceScore.")  # CMakeLists.txt names them, too
EVERYWHERE = "src/engine/math/Elementary.cpp"  # this, too: its results are in all that is cooked
ENTRANCES = "cooker/Generator.h", "cooker/Checks.h"  # where generators meet: none works otherwise because of the others
DRIVES = "cooker/races/Track.h"

if "--help" in sys.argv:
    sys.exit(print(__doc__))
root, target = pathlib.Path(__file__).resolve().parent.parent, pathlib.Path(sys.argv[1])
texts = {name: path.read_text()
         for top in ("cooker", "src") for path in (root / top).rglob("*.*")
         if (name := path.relative_to(root).as_posix()).startswith((*FOLLOWED, EVERYWHERE))
         and path.suffix in (".h", ".cpp") and "tests" not in path.parts
         and not ("visuals" in path.parts and path.suffix == ".cpp")}  # of how cars look, only what others rely on counts

templates = "".join(path.read_text() for folder in ("driving", "races")  # CMakeLists.txt names them, too
                    for path in (root / "content" / folder).glob("*.template.json"))
driven = [name for name, text in texts.items()
          if any(f'"{made}"' in templates for made in re.findall(r"REGISTER_TYPE\((\w+)\)", text))]

for name, text in texts.items():
    for wanted in re.findall(r'SourcesOf\("(.*?)"\)', text):
        if wanted not in texts:
            sys.exit(f'{name} asks for the sources of "{wanted}", which does not exist')


@functools.cache
def headers(file):
    named = re.findall(r'(?m)^#include "(.*)"', texts[file])
    return [path for name in named for path in (name, "src/" + name) if path in texts and path not in ENTRANCES]


@functools.cache
def sources(header):
    folder, _, name = header.rpartition("/")
    own = "/" + name.removesuffix("h") + "cpp"
    return [file for file in texts if file.startswith(folder + "/") and file.endswith(own) or
            header == DRIVES and file in driven or
            file.endswith(".cpp") and file.rpartition("/")[0] == folder and file.removesuffix("cpp") + "h" not in texts
            and "AddGenerator(" not in texts[file] and header in headers(file)]


def reach(start):
    known, open_ends = {start, EVERYWHERE}, [start]
    while open_ends:
        file = open_ends.pop()
        found = {*headers(file), *(sources(file) if file.endswith(".h") else ())} - known
        known |= found
        open_ends += found
    return sorted(known)


lines = []
for file in sorted(texts):
    if file.startswith("cooker/") and file.endswith(".cpp"):
        everything = "".join(f"{name}\n{texts[name]}" for name in reach(file))
        lines.append(f'    {{"{file}", "{hashlib.sha256(everything.encode()).hexdigest()[:16]}"}},\n')
table = f"""// Made by tools/sources.py.
#include "cooker/Generator.h"

static constexpr std::pair<std::string_view, std::string_view> Hashes[] = {{
{"".join(lines)}}};

std::string cook::SourcesOf(std::string_view file) {{
    for (const auto& [path, hash] : Hashes)
        if (file.ends_with(path)) return std::string(hash);
    return {{}};
}}
"""
if not target.exists() or target.read_text() != table:
    target.write_text(table)

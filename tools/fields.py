#!/usr/bin/env python3
"""Names the members of records that their FIELDS lack: what they hold would be lost on every way. A record is a struct;
classes keep for themselves what they need only while they live."""
import pathlib
import re
import sys

if "--help" in sys.argv:
    sys.exit(print(__doc__))
root = pathlib.Path(__file__).resolve().parent.parent
UNSEEN = re.compile(r'''"(?:\\.|[^"\\\n])*"|'(?:\\.|[^'\\\n])'|//.*|(?m:^#define(?:.*\\\n)*.*)''')
LISTED = re.compile(r"\bFIELDS(_OF_DERIVED)?\(([^()]+)\)")
# No members, and those that cannot be written.
LEFT_OUT = re.compile(r"\s*(static|using|friend|enum|struct|class|template|std::function|Event)\b")


def record_around(text, place):
    """What stands between the braces round a place; nothing where they are no struct's."""
    start = end = place
    depth = 1
    while depth:
        start -= 1
        depth += {"}": 1, "{": -1}.get(text[start], 0)
    depth = 1
    while depth:
        depth += {"{": 1, "}": -1}.get(text[end], 0)
        end += 1
    return text[start + 1:end - 1] if re.search(r"\bstruct [^;{}]*$", text[max(0, start - 200):start]) else ""


def without(pattern, place, text):
    while (shorter := re.sub(pattern, place, text)) != text:
        text = shorter
    return text


def members(record):
    """Whatever has parameters, here "@", is a function."""
    for pattern, place in ((r"\([^()]*\)", "@"), (r"\{[^{}]*\}", ";"), (r"<[^<>;]*>", "")):
        record = without(pattern, place, record)
    for statement in record.split(";"):
        if not LEFT_OUT.match(statement) and "@" not in statement.partition("=")[0]:
            yield from re.findall(r"(\w+)\s*(?:\[\w*\]\s*)?(?:=[^,]*)?(?:,|$)", statement)


wrong = []
for file in sorted(path for top in ("src", "cooker", "localserver", "tools") for path in (root / top).rglob("*.*")):
    if file.suffix not in (".h", ".cpp"):
        continue
    text = UNSEEN.sub("", file.read_text())
    for match in LISTED.finditer(text):
        listed = re.findall(r"\w+", match[2])
        for member in members(record_around(text, match.start())):
            if member not in listed:
                wrong.append(f"{file.relative_to(root)}: the FIELDS of {listed[0]} lack {member}")
print(*wrong, sep="\n", end="\n" if wrong else "")
sys.exit(bool(wrong))

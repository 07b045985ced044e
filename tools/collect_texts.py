#!/usr/bin/env python3
"""Adds the texts that interface layouts bring along to data/texts/en.json, where they can be edited.

What stands there already is kept. A text with numbers in it gets its places by hand: "Level {0}".
"""
import json
import pathlib

DATA = pathlib.Path(__file__).resolve().parent.parent / "data"
TEXTS = DATA / "texts/en.json"


def texts_in(node):
    """The terms and English texts anywhere in a layout."""
    if isinstance(node, dict):
        if isinstance(node.get("key"), str) and isinstance(node.get("en"), str):
            yield node["key"], node["en"]
        for member in node.values():
            yield from texts_in(member)
    elif isinstance(node, list):
        for member in node:
            yield from texts_in(member)


def main():
    texts = json.loads(TEXTS.read_text("utf-8")) if TEXTS.exists() else {}
    for layout in sorted(DATA.glob("templates/**/*.json")):
        for term, english in texts_in(json.loads(layout.read_text("utf-8"))):
            category, key = term.split("/", 1)
            if key not in texts.setdefault(category, {}):
                texts[category][key] = english
                print(f"{term}: {english!r}")
    ordered = {category: dict(sorted(texts[category].items())) for category in sorted(texts)}
    TEXTS.write_text(json.dumps(ordered, ensure_ascii=False, indent=2) + "\n", "utf-8")


if __name__ == "__main__":
    main()

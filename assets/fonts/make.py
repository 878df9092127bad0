"""Cuts the game's fonts out of free ones: make.py SOURCE TARGET [NEW FAMILY] [CHARACTERS]

See README.md for the sources. Needs Debian's `fonttools`.
"""

import sys

from fontTools.subset import Options, Subsetter
from fontTools.ttLib import TTFont, newTable
from fontTools.ttLib.tables._k_e_r_n import KernTable_format_0

CHARACTERS = [
    *range(0x20, 0x7F),
    *range(0xA0, 0x180),  # Latin with accents
    *map(ord, "–—‘’‚“”„†‡•…‰‹›€™−"),
]
# More would not fit the length field of a table.
PAIRS_PER_TABLE = 10000
FAMILY_NAMES = {1: "{}", 3: "{} {}", 4: "{} {}", 6: "{}-{}", 16: "{}"}


def value_of(record):
    return record.XAdvance if record and hasattr(record, "XAdvance") else 0


def kerning_of_pair_table(table):
    """Yields (left, right, value); kerning by classes is written out glyph by glyph."""
    left_glyphs = table.Coverage.glyphs
    if table.Format == 1:
        for left, pairs in zip(left_glyphs, table.PairSet):
            for pair in pairs.PairValueRecord:
                yield left, pair.SecondGlyph, value_of(pair.Value1)
        return
    for left in left_glyphs:
        row = table.Class1Record[table.ClassDef1.classDefs.get(left, 0)].Class2Record
        for right, number in table.ClassDef2.classDefs.items():
            yield left, right, value_of(row[number].Value1)


def positioned_kerning(font):
    """Kerning from the font's layout rules: the player reads the older `kern` table only."""
    pairs = {}
    layout = font["GPOS"].table
    indexes = {
        index
        for record in layout.FeatureList.FeatureRecord
        if record.FeatureTag == "kern"
        for index in record.Feature.LookupListIndex
    }
    for index in sorted(indexes):
        for table in layout.LookupList.Lookup[index].SubTable:
            table = getattr(table, "ExtSubTable", table)
            if table.LookupType != 2:
                continue
            for left, right, value in kerning_of_pair_table(table):
                pairs.setdefault((left, right), value)
    return pairs


def write_kerning(font, pairs):
    items = sorted(
        ((pair, value) for pair, value in pairs.items() if value),
        key=lambda item: [font.getGlyphID(name) for name in item[0]],
    )
    font["kern"] = newTable("kern")
    font["kern"].version = 0
    font["kern"].kernTables = []
    for start in range(0, len(items), PAIRS_PER_TABLE):
        table = KernTable_format_0()
        table.coverage = 1
        table.tupleIndex = None
        table.kernTable = dict(items[start : start + PAIRS_PER_TABLE])
        font["kern"].kernTables.append(table)


def rename(font, family):
    style = font["name"].getDebugName(2)
    for record in font["name"].names:
        if record.nameID in FAMILY_NAMES:
            text = FAMILY_NAMES[record.nameID].format(family, style)
            record.string = text.replace(" ", "") if record.nameID == 6 else text


def main(source, target, family=None, characters=None):
    font = TTFont(source)
    options = Options()
    options.hinting = False
    options.legacy_kern = True
    options.layout_features = ["kern"]
    options.name_IDs = [0, 1, 2, 3, 4, 5, 6, 13, 14]
    options.notdef_outline = True
    subsetter = Subsetter(options)
    subsetter.populate(unicodes=map(ord, characters) if characters else CHARACTERS)
    subsetter.subset(font)
    if "kern" in font:
        pairs = font["kern"].kernTables[0].kernTable
    else:
        pairs = positioned_kerning(font)
    write_kerning(font, pairs)
    for table in ("GPOS", "GSUB", "GDEF"):
        if table in font:
            del font[table]
    if family:
        rename(font, family)
    font.save(target)
    print(target, len(font.getBestCmap()), "characters,", len(pairs), "pairs")


main(*sys.argv[1:])

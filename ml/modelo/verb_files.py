"""Writes the verb tables alone, without any training:   python3 verb_files.py ../../vendor"""
import json
import sys
from pathlib import Path

import verbs_en
import verbs_pt

for folder, table in (('osterlo', verbs_pt.verb_table()), ('osterlo-en', verbs_en.verb_table())):
    file = Path(sys.argv[1]) / folder / 'verbos.json'
    file.write_text(json.dumps(table, ensure_ascii=False, separators=(',', ':')) + '\n', 'utf8')
    print(file, len(table))

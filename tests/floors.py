"""Tells which sources include what stands below their folder's row in the table of docs/architecture.md."""
import re
import sys
from pathlib import Path

root = Path(__file__).parent.parent
rows = re.findall(r'^\| (`.*?) \|', (root / 'docs/architecture.md').read_text(), flags=re.M)
floors = {folder: floor for floor, row in enumerate(rows) for folder in re.findall(r'`([^`]+)`', row)}
if not floors: sys.exit('docs/architecture.md has no table of folders')


def floor_of(path):
    """That of the innermost folder that the table names; None for a file in none of them."""
    return next((floors[str(folder)] for folder in Path(path).parents if str(folder) in floors), None)


faults = []
for top in sorted({folder.split('/')[0] for folder in floors}):
    for source in sorted((root / top).rglob('*.[ch]*')):
        name = source.relative_to(root)
        if source.suffix not in ('.h', '.cpp'): continue
        for included in re.findall(r'^#include "([^"]+)"', source.read_text(), flags=re.M):
            own, other = floor_of(name), floor_of(included)
            if own is None or other is None: faults.append(f'{name}: no row has this file or {included}')
            elif other > own: faults.append(f'{name} includes {included}, which stands below it')
sys.exit('\n'.join(faults) or 0)

"""Writes a C++ header that lists the data members of every class in the given headers.

recordmembers.py OUTPUT HEADERS... -- CASTXML OPTIONS...
"""
import pathlib
import subprocess
import sys
import xml.etree.ElementTree as ElementTree

output = pathlib.Path(sys.argv[1])
split = sys.argv.index('--')
headers, castxml = sys.argv[2:split], sys.argv[split + 1:]
includes = ''.join(f'#include "{header}"\n' for header in headers)

source, parsed = output.with_suffix('.cpp'), output.with_suffix('.xml')
source.write_text(includes)
subprocess.run([*castxml, '--castxml-output=1', source, '-o', parsed], check=True)
nodes = {node.get('id'): node for node in ElementTree.parse(parsed).getroot()}


def full_name(node):
    context = nodes.get(node.get('context'))
    outer = full_name(context) if context is not None and context.get('name') != '::' else ''
    return f'{outer}::{node.get("name")}' if outer else node.get('name')


def is_record(node):
    return node.get('name') == 'IJTConfig' or any(is_record(nodes[base.get('type')]) for base in node.iter('Base'))


classes = [node for node in nodes.values()
           if node.tag in ('Struct', 'Class') and node.get('name') and not node.get('incomplete')
           and nodes[node.get('file')].get('name') in headers]
lines = ['#pragma once', includes, 'template <class T> struct Members { static constexpr bool known = false; };']
for each in classes:
    name = full_name(each)
    bases = [full_name(nodes[base.get('type')]) for base in each.iter('Base')]
    members = [nodes[member] for member in each.get('members', '').split()]
    compared = [f'each("", static_cast<const {base}&>(a), static_cast<const {base}&>(b));' for base in bases]
    compared += [f'each("{field.get("name")}", a.{field.get("name")}, b.{field.get("name")});'
                 for field in members if field.tag == 'Field' and field.get('name')]
    lines.append(f'''template <> struct Members<{name}> {{
    static constexpr bool known = true;
    template <class Each> static void visit(const {name}& a, const {name}& b, Each each) {{ {' '.join(compared)} }}
}};''')
lines.append('template <class Each> void eachRecordType(Each each)\n{')
lines += [f'    each(static_cast<const {full_name(each)}*>(nullptr));'
          for each in classes if is_record(each) and not each.get('abstract')]
lines.append('}')
output.write_text('\n'.join(lines) + '\n')

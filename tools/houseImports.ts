import { existsSync, readFileSync } from 'node:fs';
import { dirname, relative, resolve } from 'node:path';
import type { Rule } from 'eslint';

/** Files in a folder of `src/` may import only from this folder and from those after it in the list. That includes types. */
const folders = ['app', 'pages', 'components', 'pipes', 'data', 'api', 'services', 'platform', 'settings'];
const src = resolve(import.meta.dirname, '../src');
/** Imports of types don't count as circles, since they aren't part of the built app. */
const importOfValues = /^(?:import|export)\s(?!type\b)[^;'"]*['"]([.#][^'"]+)['"]/gm;
const imported = new Map<string, string[]>();

/**
 * Reports imports against the order of the folders, imports of other areas' pages, and circular imports. A circle that `import()` closes is
 * harmless, since it loads later.
 */
export const houseImports: Rule.RuleModule = {
  create(context) {
    const file = context.filename;
    const from = relative(src, file);
    return {
      ':matches(ImportDeclaration, ExportNamedDeclaration, ExportAllDeclaration, ImportExpression, TSImportType)[source.value]'(node: Rule.Node) {
        const { type, source, importKind, exportKind } = node as unknown as ImportNode;
        const target = fileOf(file, source.value);
        if (!target) {
          return;
        }
        const to = relative(src, target);
        if (!mayImport(from, to)) {
          context.report({ node, message: `${from} may not import ${to}: imports go ${folders.join(' → ')}, and pages open other areas' pages by name.` });
        } else if (type.endsWith('Declaration') && importKind !== 'type' && exportKind !== 'type' && reaches(target, file)) {
          context.report({ node, message: `${to} imports this file in turn.` });
        }
      },
    };
  },
};

interface ImportNode {
  type: string;
  source: { value: string };
  importKind?: string;
  exportKind?: string;
}

function mayImport(from: string, to: string): boolean {
  const [fromFolder, , fromArea] = from.split('/');
  const [toFolder, , toArea] = to.split('/');
  if (fromFolder === 'pages' && toFolder === 'pages') {
    return fromArea === toArea;
  }
  return !folders.includes(fromFolder) || folders.indexOf(fromFolder) <= folders.indexOf(toFolder);
}

function reaches(start: string, goal: string, seen = new Set<string>()): boolean {
  if (start === goal) {
    return true;
  }
  seen.add(start);
  return importsOf(start).some(next => !seen.has(next) && reaches(next, goal, seen));
}

function importsOf(file: string): string[] {
  let files = imported.get(file);
  if (!files) {
    const matches = readFileSync(file, 'utf8').matchAll(importOfValues);
    files = [...matches].map(([, path]) => fileOf(file, path)).filter(path => path !== undefined);
    imported.set(file, files);
  }
  return files;
}

function fileOf(importer: string, path: string): string | undefined {
  const base = path.startsWith('#') ? resolve(src, path.slice(1)) : resolve(dirname(importer), path);
  return /^[.#]/.test(path) ? [base, `${base}.ts`, `${base}/index.ts`].find(file => file.endsWith('.ts') && existsSync(file)) : undefined;
}

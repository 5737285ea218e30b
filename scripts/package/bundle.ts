// Compiles the program to plain JavaScript, module by module. In one big file, the program would look for its profile, its schema
// and its pages in the wrong places, and without its build profile it would silently run by the rules of a development copy.

import { dirname, join } from 'node:path';
import { build, type Plugin } from 'vite';
import { root } from '../packages.mjs';

const SOURCES = join(root, 'src');
/** These packages contain a binary for each system. */
const NATIVE_PACKAGES = ['better-sqlite3-multiple-ciphers', 'koffi'];

const STARTED = /(new URL\('(\.[^']+))\.ts', import\.meta\.url/g;

/** Threads and processes are started by the name of their file, which no bundler recognises as an import. */
const started: Plugin = {
  name: 'started',
  enforce: 'pre', // later, the name is written in another form
  transform(code, module) {
    if (code.search(STARTED) === -1) return null;
    for (const [, , entry] of code.matchAll(STARTED)) this.emitFile({ type: 'chunk', id: join(dirname(module), `${entry}.ts`) });
    return code.replace(STARTED, "$1.js', import.meta.url");
  },
};

/** Nothing is minified: that would save half a megabyte of a hundred, and some functions are sent to the pages as text. */
export async function bundleProgram(folder: string): Promise<void> {
  await build({
    configFile: false,
    root,
    publicDir: false,
    logLevel: 'warn',
    plugins: [started],
    build: {
      ssr: true,
      target: 'node24',
      outDir: folder,
      emptyOutDir: true,
      rolldownOptions: {
        input: join(SOURCES, 'shell/main.ts'),
        external: NATIVE_PACKAGES,
        output: { format: 'es', entryFileNames: '[name].js', preserveModules: true, preserveModulesRoot: SOURCES },
      },
    },
  });
}

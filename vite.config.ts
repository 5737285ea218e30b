// src/ui/index.html is the till's own page, and every folder there with an index.html is one page more. The program reads them from build/pages; no server is involved.
// The seller's addresses and contacts come from the environment variable ZELMAR_SELLER, a JSON object with the names of src/ui/base/buildSettings.ts.
// The mode `gallery` builds a page with every part of the kit instead, for developers; `papers` builds the module that draws receipts without a page.

import { globSync, readFileSync } from 'node:fs';
import { defineConfig } from 'vite';
import { OTHER_APPS_FILE } from './src/contracts/outsideHosts.ts';
import { cspFor } from './src/shell/guards/contentPolicy.ts';
import { otherAppsOf } from './src/ui/base/apps/otherApps.ts';
import { readBuildSettings } from './src/ui/base/buildSettings.ts';
import { DEFAULT_LANGUAGE, folderOf, LANGUAGES } from './src/ui/locales/languages.ts';

const pages = `${import.meta.dirname}/src/ui`;

// Each translation is a file without imports and with a fixed name, such as languages/tamil.js. A page loads it when the language is chosen.
const languages = LANGUAGES.filter(({ code }) => code !== DEFAULT_LANGUAGE).map(
  ({ code }) => `${pages}/locales/${folderOf(code)}/dictionary.ts`,
);
const LANGUAGE_FILE = /locales\/(\w+)\/dictionary\.ts$/;

const seller = process.env.ZELMAR_SELLER ?? '{}';
const otherApps = otherAppsOf(readBuildSettings('', JSON.parse(seller)), true).map(({ url }) => url);

export default defineConfig(({ mode }) => {
  if (mode === 'papers') {
    return {
      root: pages,
      publicDir: false,
      build: { ssr: 'gallery/drawReceipt.tsx', outDir: `${import.meta.dirname}/build/papers`, emptyOutDir: true },
    };
  }
  const shown =
    mode === 'gallery' ? { folder: 'gallery', input: 'gallery/gallery.html' } : { folder: 'pages', input: '{,*/}index.html' };
  return {
    root: pages,
    define: {
      'import.meta.env.VERSION': JSON.stringify(JSON.parse(readFileSync(`${import.meta.dirname}/package.json`, 'utf8')).version),
      'import.meta.env.SELLER': seller,
    },
    plugins: [
      {
        name: 'other-apps', // the program's guards allow links to these addresses
        generateBundle() {
          this.emitFile({ type: 'asset', fileName: OTHER_APPS_FILE, source: JSON.stringify(otherApps) });
        },
      },
    ],
    server: { headers: { 'content-security-policy': cspFor() } },
    build: {
      outDir: `${import.meta.dirname}/build/${shown.folder}`,
      emptyOutDir: true,
      target: 'chrome120', // the oldest browser that the till supports
      modulePreload: { polyfill: false },
      assetsInlineLimit: (file) => (file.endsWith('.woff2') ? false : undefined), // the pages' content policy allows fonts only as files
      rolldownOptions: {
        input: [...globSync(`${pages}/${shown.input}`), ...languages],
        preserveEntrySignatures: 'exports-only',
        output: {
          entryFileNames: ({ facadeModuleId }) => {
            const [, language] = facadeModuleId?.match(LANGUAGE_FILE) ?? [];
            return language ? `languages/${language}.js` : 'assets/[name]-[hash].js';
          },
        },
        onLog: (level, log, show) => log.code === 'MODULE_LEVEL_DIRECTIVE' || show(level, log), // hides warnings about "use client", which means nothing here
      },
    },
  };
});

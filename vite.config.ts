// src/ui/index.html is the till's own page, and every folder there with an index.html is one page more. The program reads them from build/pages; no server is involved.
// The mode `gallery` shows every part of the kit instead, for those who build screens.

import { globSync } from 'node:fs';
import { defineConfig } from 'vite';
import { cspFor } from './src/shell/guards/contentPolicy.ts';

const pages = `${import.meta.dirname}/src/ui`;

export default defineConfig(({ mode }) => {
  const shown =
    mode === 'gallery' ? { folder: 'gallery', input: 'gallery/gallery.html' } : { folder: 'pages', input: '{,*/}index.html' };
  return {
    root: pages,
    server: { headers: { 'content-security-policy': cspFor() } },
    build: {
      outDir: `${import.meta.dirname}/build/${shown.folder}`,
      emptyOutDir: true,
      target: 'chrome120', // the oldest browser that a till is kept on
      modulePreload: { polyfill: false },
      assetsInlineLimit: (file) => (file.endsWith('.woff2') ? false : undefined), // the pages' policy takes letters from files only
      rolldownOptions: {
        input: globSync(`${pages}/${shown.input}`),
        onLog: (level, log, show) => log.code === 'MODULE_LEVEL_DIRECTIVE' || show(level, log), // "use client" means nothing here
      },
    },
  };
});

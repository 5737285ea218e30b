// src/ui/index.html is the till's own page, and every folder there with an index.html is one page more. The program reads them from build/pages; no server is involved.

import { globSync } from 'node:fs';
import { defineConfig } from 'vite';

const pages = `${import.meta.dirname}/src/ui`;

export default defineConfig({
  root: pages,
  build: {
    outDir: `${import.meta.dirname}/build/pages`,
    emptyOutDir: true,
    target: 'chrome120', // the oldest browser that a till is kept on
    modulePreload: { polyfill: false },
    rolldownOptions: { input: globSync(`${pages}/{,*/}index.html`) },
  },
});

import { expect, test } from 'vitest';
import { findBrowser } from './findBrowser.ts';

const PATH = '/usr/local/bin:/usr/bin:/snap/bin';
const EDGE = 'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe';
const ON_WINDOWS = { 'ProgramFiles(x86)': 'C:\\Program Files (x86)', ProgramFiles: 'C:\\Program Files' };

test.each<[string, string, string[], NodeJS.ProcessEnv, string | null]>([
  ['Debian', 'linux', ['/usr/bin/chromium', '/usr/lib/chromium/chromium'], { PATH }, '/usr/lib/chromium/chromium'],
  [
    'Chrome beside a snap',
    'linux',
    ['/snap/bin/chromium', '/usr/bin/google-chrome-stable'],
    { PATH },
    '/usr/bin/google-chrome-stable',
  ],
  ['a snap alone', 'linux', ['/usr/bin/chromium-browser', '/snap/bin/chromium'], { PATH }, '/snap/bin/chromium'],
  ['Fedora', 'linux', ['/usr/bin/chromium-browser'], { PATH }, '/usr/bin/chromium-browser'],
  ['another folder', 'linux', ['/opt/bin/google-chrome'], { PATH: `${PATH}:/opt/bin` }, '/opt/bin/google-chrome'],
  ['one that was named', 'linux', ['/usr/bin/chromium'], { PATH, ZELMAR_BROWSER: '/opt/brave/brave' }, '/opt/brave/brave'],
  ['none', 'linux', ['/usr/bin/firefox'], { PATH }, null],
  ['Windows', 'win32', [EDGE], { ...ON_WINDOWS, ZELMAR_BROWSER: 'C:\\other.exe' }, EDGE],
])('the browser is found on this computer: %s', (_, system, there, env, found) => {
  expect(findBrowser(system, (path) => there.includes(path), env)).toBe(found);
});

// Which installed browser draws the windows. The program brings none of its own: Windows always has one, and elsewhere
// the system's packages keep it up to date.

// Debian's /usr/bin/chromium is a wrapper script that costs 50 ms a window, so the program behind it comes first.
const LINUX = ['/usr/lib/chromium/chromium', '/usr/bin/chromium', '/usr/bin/google-chrome-stable', '/usr/bin/microsoft-edge'];

// Other systems have other places and names. Ubuntu's chromium-browser may be there without the browser behind it, so it comes last.
const LINUX_NAMES = ['chromium', 'google-chrome', 'google-chrome-stable', 'microsoft-edge', 'chromium-browser'];

const WINDOWS = ['Microsoft\\Edge\\Application\\msedge.exe', 'Google\\Chrome\\Application\\chrome.exe'];

const MACOS = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
];

export function findBrowser(
  system: string,
  exists: (path: string) => boolean,
  env: NodeJS.ProcessEnv = process.env,
): string | null {
  // A browser named by the user is returned even if it doesn't exist, so that the error names it. Windows ignores the variable:
  // there the program runs in shops, and Edge is always installed.
  if (system !== 'win32' && env.ZELMAR_BROWSER) return env.ZELMAR_BROWSER;
  return candidates(system, env).find(exists) ?? null;
}

function candidates(system: string, env: NodeJS.ProcessEnv): string[] {
  if (system === 'darwin') return MACOS;
  if (system !== 'win32') {
    const folders = (env.PATH ?? '').split(':');
    return [...LINUX, ...LINUX_NAMES.flatMap((name) => folders.map((folder) => `${folder}/${name}`))];
  }
  const roots = [env['ProgramFiles(x86)'], env.ProgramFiles].filter((root) => root !== undefined);
  return WINDOWS.flatMap((program) => roots.map((root) => `${root}\\${program}`));
}

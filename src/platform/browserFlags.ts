// The browser's command line. Every flag here was tried against the one thing a cashier must never see: the browser's own
// warning bar. Left out on purpose: --enable-automation and --host-resolver-rules, which both show one.

export interface FlagOptions {
  readonly system: NodeJS.Platform;
  readonly profile: string;
  readonly crashDumps: string;
  /** As root the browser refuses its sandbox; only test machines run so. */
  readonly root: boolean;
  readonly edge: boolean;
  /** 'pipe': the browser that we drive; 'window': a second start that only asks the first for a window at `start`. */
  readonly start: 'pipe' | { readonly window: string };
  readonly headless: boolean;
  /** Only together with the pipe; 0 lets the browser choose. */
  readonly devPort?: number | null;
}

// Nothing may reach the network but through our own requests: a proxy that nobody serves makes the rest fail.
const DEAD_PROXY = ['--proxy-server=socks5://127.0.0.1:1', '--proxy-bypass-list=<-loopback>'];

const COMMON = [
  '--disable-breakpad',
  '--no-first-run',
  '--no-default-browser-check',
  '--disable-extensions',
  '--disable-sync',
  '--disable-component-update',
  '--disable-background-networking',
  '--disable-background-mode',
  '--disable-quic',
  '--no-pings',
  '--dns-prefetch-disable',
  '--disk-cache-size=1',
  // Only the last --disable-features counts, so all names stand in this one.
  '--disable-features=MediaRouter,AutofillServerCommunication,Translate,OptimizationHints,WebUIOmniboxPopup,WebUIOmniboxAimPopup',
  ...DEAD_PROXY,
  '--webrtc-ip-handling-policy=disable_non_proxied_udp',
  // Page timers stay exact while the window is covered or minimised.
  '--disable-background-timer-throttling',
  '--disable-renderer-backgrounding',
  '--disable-backgrounding-occluded-windows',
];

export function browserFlags(o: FlagOptions): string[] {
  const flags = [`--user-data-dir=${o.profile}`, `--crash-dumps-dir=${o.crashDumps}`, ...COMMON];
  if (o.system === 'linux') flags.push('--password-store=basic', '--disable-dev-shm-usage');
  if (o.system === 'win32') {
    flags.push('--do-not-de-elevate'); // started as administrator, it would start itself anew without these rights, and without our pipe
    if (o.edge) flags.push('--edge-skip-compat-layer-relaunch');
  }
  if (o.root) flags.push('--no-sandbox', '--test-type'); // the second hides the bar of the first
  if (o.headless) flags.push('--headless=new', '--hide-scrollbars');
  if (o.start === 'pipe') {
    flags.push('--remote-debugging-pipe', '--no-startup-window');
    if (o.devPort != null) flags.push(`--remote-debugging-port=${o.devPort}`);
  } else {
    flags.push(`--app=${o.start.window}`);
  }
  return flags;
}

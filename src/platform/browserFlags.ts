// The browser's command line. Every flag here was checked not to make the browser show its warning bar, which a cashier must
// never see. --enable-automation and --host-resolver-rules are left out because both show one.

export interface FlagOptions {
  readonly system: NodeJS.Platform;
  readonly profile: string;
  readonly crashDumps: string;
  /** The browser refuses to run its sandbox as root; only test machines run as root. */
  readonly root: boolean;
  readonly edge: boolean;
  /**
   * 'pipe': the browser that we control; 'window': a second start that only asks the running browser to open a window at this
   * address.
   */
  readonly start: 'pipe' | { readonly window: string };
  readonly headless: boolean;
  /** Only together with 'pipe'; 0 lets the browser choose a port. */
  readonly devPort?: number | null;
}

// All network access must go through our own request handling: a proxy address where nothing listens makes every other request
// fail.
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
    flags.push('--do-not-de-elevate'); // an administrator's browser would restart with fewer rights and without our pipe
    if (o.edge) flags.push('--edge-skip-compat-layer-relaunch');
  }
  if (o.root) flags.push('--no-sandbox', '--test-type'); // --test-type hides the warning bar that --no-sandbox shows
  if (o.headless) flags.push('--headless=new', '--hide-scrollbars');
  if (o.start === 'pipe') {
    flags.push('--remote-debugging-pipe', '--no-startup-window');
    if (o.devPort != null) flags.push(`--remote-debugging-port=${o.devPort}`);
  } else {
    flags.push(`--app=${o.start.window}`);
  }
  return flags;
}

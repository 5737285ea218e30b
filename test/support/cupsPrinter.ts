// A receipt printer with a real driver behind a real print service. The test runs its own print service, which prints into a PDF
// file, so the computer's own printers are never used.

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { chmod, mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { run } from '../../scripts/programs.ts';

export interface CupsPrinter {
  readonly name: string;
  /** Makes the system's programs use this print service. */
  readonly env: { readonly CUPS_SERVER: string };
  /** Resolves with the next print when it is finished. */
  paper(): Promise<Buffer>;
  stop(): Promise<void>;
}

const SERVICE = '/usr/sbin/cupsd';
const PATIENCE_MS = 30_000;

export function cupsIsHere(): boolean {
  const isHere = existsSync(SERVICE);
  if (!isHere) console.warn('No print service (Debian: cups) on this computer: printing through a driver is not tested.');
  return isHere;
}

const policy = (socket: string) => `Listen ${socket}
Browsing No
WebInterface No
DefaultAuthType None
<Location />
  Allow all
</Location>
<Location /admin>
  Allow all
</Location>
<Policy default>
  <Limit All>
    Order deny,allow
  </Limit>
</Policy>`;

const folders = (home: string) => `FileDevice Yes
ServerRoot ${home}/root
RequestRoot ${home}/spool
TempDir ${home}/spool/tmp
CacheDir ${home}/cache
StateDir ${home}/state
AccessLog ${home}/access
ErrorLog ${home}/errors
PageLog ${home}/pages`;

/** An 80 mm roll; the job sets the length at which it is cut. Its default page is long, as in most drivers of this kind. */
const DRIVER = `*PPD-Adobe: "4.3"
*FormatVersion: "4.3"
*FileVersion: "1.0"
*LanguageVersion: English
*LanguageEncoding: ISOLatin1
*PCFileName: "ROLL.PPD"
*Manufacturer: "Test"
*Product: "(Roll)"
*ModelName: "Roll"
*ShortNickName: "Roll"
*NickName: "Roll"
*PSVersion: "(3010.000) 0"
*LanguageLevel: "3"
*ColorDevice: False
*DefaultColorSpace: Gray
*FileSystem: False
*cupsFilter2: "application/vnd.cups-pdf application/pdf 0 -"
*OpenUI *PageSize/Media Size: PickOne
*DefaultPageSize: Roll
*PageSize Roll/80 x 297 mm: "<</PageSize[227 842]>>setpagedevice"
*CloseUI: *PageSize
*OpenUI *PageRegion/Media Size: PickOne
*DefaultPageRegion: Roll
*PageRegion Roll/80 x 297 mm: "<</PageSize[227 842]>>setpagedevice"
*CloseUI: *PageRegion
*DefaultImageableArea: Roll
*ImageableArea Roll/80 x 297 mm: "0 0 227 842"
*DefaultPaperDimension: Roll
*PaperDimension Roll/80 x 297 mm: "227 842"
*VariablePaperSize: True
*MaxMediaWidth: "227"
*MaxMediaHeight: "6000"
*HWMargins: 0 0 0 0
*CustomPageSize True: "pop pop pop <</PageSize[5 -2 roll]>>setpagedevice"
*ParamCustomPageSize Width: 1 points 100 227
*ParamCustomPageSize Height: 2 points 100 6000
*ParamCustomPageSize WidthOffset: 3 points 0 0
*ParamCustomPageSize HeightOffset: 4 points 0 0
*ParamCustomPageSize Orientation: 5 int 0 0
*DefaultFont: Courier
*Font Courier: Standard "(1.05)" Standard ROM
`;

export async function startCupsPrinter(name = 'Till'): Promise<CupsPrinter> {
  const home = await mkdtemp(join(tmpdir(), 'cups-'));
  await chmod(home, 0o755); // the print service's filters run as another user
  for (const folder of ['root', 'spool', 'spool/tmp', 'cache', 'state']) await mkdir(join(home, folder));
  const env = { CUPS_SERVER: join(home, 'socket') };
  await writeFile(join(home, 'cupsd.conf'), policy(env.CUPS_SERVER));
  await writeFile(join(home, 'cups-files.conf'), folders(home));
  await writeFile(join(home, 'roll.ppd'), DRIVER);
  const service = spawn(SERVICE, ['-f', '-c', join(home, 'cupsd.conf'), '-s', join(home, 'cups-files.conf')], {
    stdio: 'ignore',
  });

  async function soon<T>(what: string, look: () => Promise<T | null>): Promise<T> {
    for (const until = performance.now() + PATIENCE_MS; performance.now() < until; await sleep(20)) {
      const found = await look();
      if (found !== null) return found;
    }
    throw new Error(`${what} within ${PATIENCE_MS} ms. ${await readFile(join(home, 'errors'), 'utf8').catch(() => '')}`);
  }

  const file = join(home, 'paper.pdf');
  const driver = ['-p', name, '-E', '-v', `file:${file}`, '-P', join(home, 'roll.ppd')];
  await soon('No print service', async () =>
    (await run('/usr/sbin/lpadmin', driver, { env: { ...process.env, ...env } })).code === 0 ? name : null,
  );

  return {
    name,
    env,
    async paper() {
      const printed = await soon('Nothing printed', async () => {
        const bytes = await readFile(file).catch(() => null);
        return bytes?.includes('%%EOF', -16) ? bytes : null;
      });
      await rm(file);
      return printed;
    },
    async stop() {
      const ended = once(service, 'exit');
      service.kill();
      await ended;
      await rm(home, { recursive: true, force: true });
    },
  };
}

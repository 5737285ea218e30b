// How a till asks for new versions. These calls need no sign-in.

import type { Releases } from '../../http/releases.ts';
import { textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { success } from '../replies.ts';

export function updateCalls(releases: Releases): Endpoint[] {
  return [
    // Asked only to learn whether the server can be reached.
    { method: 'GET', pattern: '/v1/AppUpdate/0', open: true, run: () => success() },
    {
      method: 'GET',
      pattern: '/v1/AppUpdate/Desktop',
      open: true,
      run({ query, origin }) {
        const release = releases.latest(textOf(query.get('channel')));
        const { version = null, minimumVersion = null, file } = release?.manifest ?? {};
        const notes = release?.notes ?? [];
        const inLanguage = notes.filter(({ language }) => language === query.get('language'));
        return success({
          data: {
            latestVersion: version,
            minimumVersion,
            forceUpdate: release?.forceUpdate ?? false,
            downloadUrl: release ? `${origin}/updates/${file}` : null,
            releaseNotes: inLanguage.length > 0 ? inLanguage : notes.filter(({ language = 'en' }) => language === 'en'),
          },
        });
      },
    },
  ];
}

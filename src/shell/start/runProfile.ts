// The run profile before anything else: a shop build is told by its own package, a development copy by its environment and by what the
// owner has chosen in the program. Any doubt refuses the start.

import { join } from 'node:path';
import type { Profile } from '../../contracts/profile.ts';
import { loadBuildProfile } from '../../core/config/buildProfile.ts';
import { type Environment, loadProfile } from '../../core/config/runProfile.ts';
import { OWNER_FLAGS_FILE, profileEnv, readOwnerFlags } from '../ownerSwitches.ts';

export interface RunProfile {
  readonly profile: Profile;
  readonly ownerFlagsFile: string;
}

/** Throws with a sentence for the user. */
export function loadRunProfile(env: Environment): RunProfile {
  const buildProfile = loadBuildProfile();
  const first = loadProfile(env, { buildProfile });
  const ownerFlagsFile = join(first.userDataDir, OWNER_FLAGS_FILE);
  if (buildProfile) return { profile: first, ownerFlagsFile };
  return { profile: loadProfile(profileEnv(env, readOwnerFlags(ownerFlagsFile))), ownerFlagsFile };
}

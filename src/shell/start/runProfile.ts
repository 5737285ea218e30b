// Loads the run profile, before anything else. A shop build finds it in its own package; a development copy takes it from its
// environment and from the owner's choices in the program. Anything unclear refuses the start.

import { join } from 'node:path';
import type { Profile } from '../../contracts/profile.ts';
import { loadBuildProfile } from '../../core/config/buildProfile.ts';
import { type Environment, loadProfile } from '../../core/config/runProfile.ts';
import { OWNER_FLAGS_FILE, profileEnv, readOwnerFlags } from '../ownerSwitches.ts';

export interface RunProfile {
  readonly profile: Profile;
  readonly ownerFlagsFile: string;
}

/** Throws an error whose message is meant for the user. */
export function loadRunProfile(env: Environment): RunProfile {
  const buildProfile = loadBuildProfile();
  const first = loadProfile(env, { buildProfile });
  const ownerFlagsFile = join(first.userDataDir, OWNER_FLAGS_FILE);
  if (buildProfile) return { profile: first, ownerFlagsFile };
  return { profile: loadProfile(profileEnv(env, readOwnerFlags(ownerFlagsFile))), ownerFlagsFile };
}

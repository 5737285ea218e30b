// The screens address records by number, but a record made here has no server id until it is uploaded. Until then it is
// shown under a negative alias. An alias never changes and is never given again, so a receipt printed offline keeps its id.

import { type Entity, entityTable, type IdMap } from '../../../contracts/entities.ts';
import type { StorageDriver } from '../../../contracts/storageDriver.ts';

export class IdMapClash extends Error {
  override readonly name = 'IdMapClash';
  readonly code = 'ID_MAP_CLASH';

  constructor(entity: Entity, serverId: number, holder: string, uuid: string) {
    super(`id_map clash: ${entity} serverId ${serverId} belongs to ${holder}, not ${uuid}`);
  }
}

const SERVER_ID = 'SELECT serverId FROM id_map WHERE entity = ? AND uuid = ?';
const UUID_OF_SERVER_ID = 'SELECT uuid FROM id_map WHERE entity = ? AND serverId = ?';
const ALIAS = 'SELECT alias FROM id_alias WHERE entity = ? AND uuid = ?';

export function createIdMap(driver: StorageDriver): IdMap {
  function uuidOfServerId(entity: Entity, serverId: number): string | null {
    entityTable(entity);
    return driver.get<{ uuid: string }>(UUID_OF_SERVER_ID, [entity, serverId])?.uuid ?? null;
  }

  const knownAlias = (entity: Entity, uuid: string) => driver.get<{ alias: number }>(ALIAS, [entity, uuid])?.alias;

  return Object.freeze({
    put(entity, uuid, serverId) {
      entityTable(entity);
      if (!Number.isSafeInteger(serverId) || serverId <= 0) {
        throw new TypeError(`serverId must be a positive integer, got ${String(serverId)}`);
      }
      driver.transaction(() => {
        const holder = uuidOfServerId(entity, serverId);
        if (holder !== null && holder !== uuid) throw new IdMapClash(entity, serverId, holder, uuid);
        driver.run(
          'INSERT INTO id_map (entity, uuid, serverId) VALUES (?, ?, ?) ' +
            'ON CONFLICT (entity, uuid) DO UPDATE SET serverId = excluded.serverId',
          [entity, uuid, serverId],
        );
      });
    },

    serverIdOf(entity, uuid) {
      entityTable(entity);
      return driver.get<{ serverId: number }>(SERVER_ID, [entity, uuid])?.serverId ?? null;
    },

    uuidOfServerId,

    aliasOf(entity, uuid) {
      entityTable(entity);
      if (typeof uuid !== 'string' || uuid === '') throw new TypeError('aliasOf: uuid required');
      // Lists ask for every row's alias: a known one must not wait for the write lock.
      const known = knownAlias(entity, uuid);
      if (known !== undefined) return known;
      return driver.transaction(() => {
        const madeMeanwhile = knownAlias(entity, uuid);
        if (madeMeanwhile !== undefined) return madeMeanwhile;
        const lowest = driver.get<{ lowest: number | null }>('SELECT MIN(alias) AS lowest FROM id_alias')?.lowest ?? 0;
        const alias = lowest - 1;
        driver.run('INSERT INTO id_alias (entity, uuid, alias) VALUES (?, ?, ?)', [entity, uuid, alias]);
        return alias;
      });
    },

    uuidOfAlias(entity, alias) {
      entityTable(entity);
      if (!(alias < 0)) return null;
      return (
        driver.get<{ uuid: string }>('SELECT uuid FROM id_alias WHERE entity = ? AND alias = ?', [entity, alias])?.uuid ?? null
      );
    },
  } satisfies IdMap);
}

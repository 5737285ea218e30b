/** By it a list knows a record again when its upload gives it another id. */
export const recordKeyOf = ({ uuid, serverId }: { readonly uuid: string; readonly serverId: number | null }): string =>
  uuid || String(serverId ?? '');

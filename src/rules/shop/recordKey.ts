/** The key by which a list recognises a record after its upload, when the server has given it another id. */
export const recordKeyOf = ({ uuid, serverId }: { readonly uuid: string; readonly serverId: number | null }): string =>
  uuid || String(serverId ?? '');

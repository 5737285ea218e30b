/** Where a pulled collection without a table of its own is kept: its json as the server sent it, in the key-value store. */
export function snapshotKey(businessId: number | null | undefined, name: string): string {
  return `pull.${businessId ?? 0}.${name}`;
}

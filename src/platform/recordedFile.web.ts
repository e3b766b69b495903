/** A page holds its recordings in memory, under an address of their own. */
export async function takeRecordedFile(uri: string): Promise<string> {
  const blob = await (await fetch(uri)).blob();
  URL.revokeObjectURL(uri);
  const bytes = new Uint8Array(await blob.arrayBuffer());
  const pieces: string[] = [];
  for (let at = 0; at < bytes.length; at += 8192) {
    pieces.push(String.fromCharCode(...bytes.subarray(at, at + 8192)));
  }
  return btoa(pieces.join(""));
}

import * as Crypto from "expo-crypto";

/** Random numbers fit for secrets and ids. The app's script engine has no `crypto` of its own. */
export type Random = {
  /** A version 4 UUID in lower-case letters. */
  uuid: () => string;
  bytes: (count: number) => Uint8Array<ArrayBuffer>;
};

export const random: Random = {
  uuid: () => Crypto.randomUUID(),
  bytes: (count) => Uint8Array.from(Crypto.getRandomBytes(count)),
};

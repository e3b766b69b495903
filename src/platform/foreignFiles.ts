import { requireOptionalNativeModule } from "expo";

/** What only the app's own module knows of files that other apps share. Null in a build without it. */
type ForeignFiles = {
  /** What the other app calls a file. Its address mostly ends with a number. */
  nameOf: (uri: string) => Promise<string>;
  /** The address of a plain text file that came by itself, which the library takes for words. */
  sharedTextFile: () => string | null;
  /** What was written beside shared files. */
  sharedWords: () => string | null;
  clearShared: () => void;
};

export const foreignFiles = requireOptionalNativeModule<ForeignFiles>("TuviFileDrop");

import { requireOptionalNativeModule } from "expo";

/** What only the app's own module can do with files of other apps, and for them. Null without it. */
type ForeignFiles = {
  /** What the other app calls a file. Its address mostly ends with a number. */
  nameOf: (uri: string) => Promise<string>;
  /** The address of a plain text file that came by itself, which the library takes for words. */
  sharedTextFile: () => string | null;
  /** What was written beside shared files. */
  sharedWords?: () => string | null;
  clearShared?: () => void;
  /** Offers a file to those who take it and to those who show it. Finishes like `Share.file`. */
  share?: (uri: string, mimeType: string, title: string | null) => Promise<void>;
};

export const foreignFiles = requireOptionalNativeModule<ForeignFiles>("TuviFileDrop");

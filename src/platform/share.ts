import * as Sharing from "expo-sharing";
import { Share as ShareSheet } from "react-native";
import { foreignFiles } from "./foreignFiles";
import { plainType } from "./place";

/** Content that leaves for other apps, and content that they send to this one. */
export type Share = {
  isAvailable: () => Promise<boolean>;
  /** Finishes when the sheet is closed. The file must be one of the app's own. */
  file: (uri: string, options: { mimeType: string; dialogTitle?: string }) => Promise<void>;
  text: (text: string) => Promise<void>;
  /** What was shared into the app and not cleared yet. */
  incoming: () => IncomingItem[];
  clearIncoming: () => void;
  /** The host of the link with which the system opens the app for a share. */
  linkHost: string;
};

export type IncomingItem = {
  /** The text itself, or the address of a file. */
  value: string;
  kind: "text" | "url" | "file";
  mimeType: string | null;
};

const isWords = (type: string) => type === "text" || type === "url";
/** A text file is called a text, too, though what comes is its address. */
const isContent = (value: string) => /^content:\/\/\S+$/i.test(value);

/** The library gives either words or files, and no text file that comes by itself. */
function incoming(): IncomingItem[] {
  const items = Sharing.getSharedPayloads().map(
    ({ value, shareType, mimeType }): IncomingItem => ({
      value,
      kind: isWords(shareType) && !isContent(value) ? shareType : "file",
      mimeType: plainType(mimeType),
    }),
  );
  const textFile = items.length === 0 && foreignFiles?.sharedTextFile();
  if (textFile) return [{ value: textFile, kind: "file", mimeType: "text/plain" }];
  const words = items.every(({ kind }) => kind === "file") && foreignFiles?.sharedWords?.();
  return words ? [{ value: words, kind: "text", mimeType: null }, ...items] : items;
}

async function file(uri: string, { mimeType, dialogTitle }: Parameters<Share["file"]>[1]) {
  if (foreignFiles?.share) return foreignFiles.share(uri, mimeType, dialogTitle ?? null);
  // Who presses twice before the sheet is there means one sheet, which the library calls a failure.
  try {
    await Sharing.shareAsync(uri, { mimeType, dialogTitle });
  } catch (failure) {
    if ((failure as { code?: unknown }).code !== "ERR_SHARING_IN_PROGRESS") throw failure;
  }
}

export const share: Share = {
  isAvailable: () => Sharing.isAvailableAsync(),
  file,
  text: async (text) => {
    await ShareSheet.share({ message: text });
  },
  incoming,
  clearIncoming: () => {
    Sharing.clearSharedPayloads();
    foreignFiles?.clearShared?.();
  },
  linkHost: "expo-sharing",
};

import { requireOptionalNativeModule } from "expo";

/**
 * The app's own module for files that the user drags onto the app, on tablets and foldables. Null
 * in a build without it.
 */
export type FileDrop = {
  setDropTarget: (enabled: boolean, maxBytes: number, maxFiles: number) => void;
  /** Deletes the temporary copy at this address. */
  release: (uri: string) => void;
  addListener: <Name extends keyof FileDropEvents>(
    name: Name,
    listener: FileDropEvents[Name],
  ) => { remove: () => void };
};

export type FileDropEvents = {
  /** Files were let go over the app. They follow as soon as they are copied, in the same order. */
  onDropStarted: () => void;
  onFilesDropped: (event: { files: DroppedFile[]; skipped?: string[] }) => void;
};

export type DroppedFile = { uri?: string; name: string; mimeType?: string; size?: number };

export const fileDrop = requireOptionalNativeModule<FileDrop>("TuviFileDrop");

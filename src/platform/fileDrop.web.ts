import type { DroppedFile, FileDrop, FileDropEvents } from "./fileDrop";

/** Files dragged onto the page. Without a page there is nothing to drag them to. */
function pageFileDrop(page: Document): FileDrop {
  const listeners = { onDropStarted: new Set(), onFilesDropped: new Set() } as {
    [Name in keyof FileDropEvents]: Set<FileDropEvents[Name]>;
  };
  let target = { enabled: false, maxBytes: 0, maxFiles: 0 };

  const carriesFiles = (event: DragEvent) =>
    target.enabled && event.dataTransfer?.types.includes("Files") === true;

  page.addEventListener("dragover", (event) => {
    // Otherwise the browser leaves the app and opens the file.
    if (carriesFiles(event)) event.preventDefault();
  });
  page.addEventListener("drop", (event) => {
    if (!carriesFiles(event)) return;
    event.preventDefault();
    for (const listener of [...listeners.onDropStarted]) listener();
    const dropped = [...(event.dataTransfer?.files ?? [])];
    const files = dropped.slice(0, target.maxFiles).map((file) => describe(file, target.maxBytes));
    const skipped = dropped.slice(target.maxFiles).map(({ name }) => name);
    for (const listener of [...listeners.onFilesDropped]) listener({ files, skipped });
  });

  return {
    setDropTarget: (enabled, maxBytes, maxFiles) => {
      target = { enabled, maxBytes, maxFiles };
    },
    release: (uri) => URL.revokeObjectURL(uri),
    addListener: (name, listener) => {
      listeners[name].add(listener);
      return { remove: () => listeners[name].delete(listener) };
    },
  };
}

/** A file that is too large gets no address, since nobody will read it. */
function describe(file: File, maxBytes: number): DroppedFile {
  const uri = file.size <= maxBytes ? URL.createObjectURL(file) : undefined;
  return { uri, name: file.name, mimeType: file.type || undefined, size: file.size };
}

export const fileDrop = typeof document === "undefined" ? null : pageFileDrop(document);

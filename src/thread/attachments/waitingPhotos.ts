/**
 * Phones with little memory end the app while the camera or the photos are open. What was taken there
 * then waits in the system, and reaches its chat like something that another app shares with it.
 */
import { createReturnNote } from "@/client/returnNote";
import { isText } from "@/shared/records/recordOf";
import { receiveFilesFor } from "@/ui/navigation/incomingShare";

const chatNote = createReturnNote("tuvi.photos_for", isText);

export async function pickFor(chat: string, pick: () => Promise<void>) {
  const noted = chatNote.keep(chat);
  await pick();
  await noted;
  await chatNote.forget();
}

/** Says whether there are any photos. */
export async function receiveWaitingPhotos(): Promise<boolean> {
  const chat = await chatNote.read();
  if (chat === undefined) return false;
  await chatNote.forget();
  const { pickers } = await import("@/platform/pickers");
  const photos = await pickers.waitingPhotos();
  const files = photos.map(({ uri, name = "photo.jpg", mimeType = "image/jpeg" }) => ({
    uri,
    name,
    mimeType,
  }));
  if (files.length > 0) receiveFilesFor(chat, files);
  return files.length > 0;
}

import { File } from "expo-file-system";

/** Gives a recording as base64 and removes its file. */
export async function takeRecordedFile(uri: string): Promise<string> {
  const file = new File(uri);
  try {
    return await file.base64();
  } finally {
    if (file.exists) file.delete();
  }
}

/** A phone keeps smaller copies of the pictures that it has shown, those of chats among them. */
export async function forgetShownPictures() {
  try {
    // Nothing else that runs at the start needs the library.
    const { Image } = await import("expo-image");
    await Image.clearDiskCache();
  } catch {}
}

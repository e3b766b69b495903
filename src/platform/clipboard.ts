/*
 * Copies text through Expo's clipboard and drops the result it gives.
 */
import * as Device from "expo-clipboard";

export type Clipboard = { writeText: (text: string) => Promise<void> };

export const clipboard: Clipboard = {
  writeText: async (text) => {
    await Device.setStringAsync(text);
  },
};

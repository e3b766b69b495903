import { requireOptionalNativeModule } from "expo";

/** Lets a call be held with a wireless headset, and without the music of other apps. */
export type CallLine = {
  /** Completes when a headset has it, or none will for now. It may be open already. */
  open: () => Promise<void>;
  close: () => Promise<void>;
};

type Module = { openLine?: () => Promise<void>; closeLine?: () => Promise<void> };

/** The app's own module. A build without it calls through the phone alone. */
const module = requireOptionalNativeModule<Module>("TuviSpeech");

export const callLine: CallLine = {
  open: async () => module?.openLine?.(),
  close: async () => module?.closeLine?.(),
};

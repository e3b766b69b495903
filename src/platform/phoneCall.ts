import { requireOptionalNativeModule } from "expo";

/** Whether a call of the phone's own rings or lasts: then nothing else may speak or listen. */
export type PhoneCall = {
  get: () => boolean;
  /** Told at each change. Gives the function that ends it. */
  subscribe: (listener: () => void) => () => void;
};

type Module = {
  isOnPhone?: () => boolean;
  addListener: (name: "onPhoneCallChanged", listener: () => void) => { remove(): void };
};

/** The app's own module. In a build without it, nobody calls. */
const module = requireOptionalNativeModule<Module>("TuviSpeech");

export const phoneCall: PhoneCall = {
  get: () => module?.isOnPhone?.() ?? false,
  subscribe: (listener) => {
    const subscription = module?.addListener("onPhoneCallChanged", listener);
    return () => subscription?.remove();
  },
};

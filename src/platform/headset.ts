import { requireOptionalNativeModule } from "expo";

/** Headphones and their like, with a cable or without. */
export type Headset = {
  /** Told right before sound that went there comes out of the device. Gives the function that ends it. */
  onLost: (listener: () => void) => () => void;
};

type Module = { addListener: (name: "onHeadsetLost", listener: () => void) => { remove(): void } };

/** The app's own module. Nothing is told in a build without it. */
const module = requireOptionalNativeModule<Module>("TuviSpeech");

export const headset: Headset = {
  onLost: (listener) => {
    const subscription = module?.addListener("onHeadsetLost", listener);
    return () => subscription?.remove();
  },
};

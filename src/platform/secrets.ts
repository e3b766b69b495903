import { requireOptionalNativeModule } from "expo";
import { clipboard } from "./clipboard";

export type Secrets = {
  /** The system doesn't show it meanwhile, and keyboards don't keep it. */
  copy: (text: string) => Promise<void>;
  /** While one is on the screen, nobody gets a picture of the app, and neither does the app switcher. */
  setOnScreen: (isOnScreen: boolean) => void;
};

/** The app's own module. In a build without it, secrets are treated like all else. */
export const secrets: Secrets = requireOptionalNativeModule<Secrets>("TuviSecrets") ?? {
  copy: clipboard.writeText,
  setOnScreen: () => {},
};

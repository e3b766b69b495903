import { clipboard } from "./clipboard";
import type { Secrets } from "./secrets";

export const secrets: Secrets = { copy: clipboard.writeText, setOnScreen: () => {} };

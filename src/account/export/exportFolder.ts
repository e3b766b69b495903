import { files } from "@/platform/files";
import type { Place } from "@/platform/place";

/** Copies of everything that an account holds. */
export const EXPORT_FOLDER: Place = { root: "cache", segments: ["account-exports"] };

export const clearAccountExports = () => files.remove(EXPORT_FOLDER);

/** Writing and removing single texts of the secure storage, where a failure is an answer. */
import { secureStorage } from "@/platform/secureStorage";

export async function writeStoredValue(key: string, value: string): Promise<boolean> {
  try {
    await secureStorage.set(key, value);
    return true;
  } catch {
    return false;
  }
}

/** A key that can't be removed is emptied, which reads the same. */
export async function clearStoredValue(key: string): Promise<boolean> {
  try {
    await secureStorage.remove(key);
    return true;
  } catch {
    return writeStoredValue(key, "");
  }
}

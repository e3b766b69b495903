import { useRef } from "react";

/**
 * For what must not exist twice. An answer can get lost after the service has done its work, so
 * after a failure `find` looks whether it is there, and so does the next try.
 */
export function useMakeOnce() {
  const isUnsure = useRef(false);
  return async <T>(make: () => Promise<T>, find: () => Promise<T | undefined>): Promise<T> => {
    const earlier = isUnsure.current ? await find() : undefined;
    if (earlier !== undefined) return earlier;
    try {
      return await make();
    } catch (failure) {
      isUnsure.current = true;
      const made = await find().catch(() => undefined);
      if (made !== undefined) return made;
      throw failure;
    }
  };
}

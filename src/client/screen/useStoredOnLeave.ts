import { useEffect, useRef } from "react";

/**
 * For a field whose text is stored when the user leaves it. Whoever goes back leaves the page and
 * not the field, and no blur tells of that.
 */
export function useStoredOnLeave(store: () => void) {
  const isEditing = useRef(false);
  const latest = useRef(store);
  latest.current = store;
  const leave = useRef(() => {
    if (isEditing.current) latest.current();
    isEditing.current = false;
  }).current;
  useEffect(() => leave, [leave]);
  const onFocus = () => {
    isEditing.current = true;
  };
  return { onFocus, onBlur: leave };
}

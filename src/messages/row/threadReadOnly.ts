/** Whether the chat only shows what was, so that the cards in its messages take no answers. */
import { createContext, useContext } from "react";

export const ThreadReadOnlyContext = createContext(false);
export const useThreadReadOnly = () => useContext(ThreadReadOnlyContext);

import { useState } from "react";

/** A key with which one server was asked is not for the next: there it counts as not typed. */
export function useKeyServer(baseUrl: string) {
  const [asked, setAsked] = useState<string>();
  const server = originOf(baseUrl);
  return {
    isKeyOfAnother: asked !== undefined && asked !== server,
    noteAsked: () => setAsked((first) => first ?? server),
    noteNewKey: () => setAsked(undefined),
  };
}

const originOf = (address: string) => {
  const typed = address.trim();
  return URL.canParse(typed) ? new URL(typed).origin : typed;
};

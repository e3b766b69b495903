/** Keeps the screen on. Browsers refuse it now and then, and then the screen may sleep. */
export type KeepAwake = { start: (tag: string) => void; stop: (tag: string) => void };

const library = () => import("expo-keep-awake");

export const keepAwake: KeepAwake = {
  start: (tag) =>
    void library()
      .then(({ activateKeepAwakeAsync }) => activateKeepAwakeAsync(tag))
      .catch(() => {}),
  stop: (tag) =>
    void library()
      .then(({ deactivateKeepAwake }) => deactivateKeepAwake(tag))
      .catch(() => {}),
};

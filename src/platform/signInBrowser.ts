/** The browser in which people sign in at another service. The app sees nothing of its pages. */
export type SignInBrowser = {
  /** Gives the link that leads back to `callback`, and nothing when the user leaves. */
  open: (address: string, callback: string) => Promise<string | undefined>;
};

export const signInBrowser: SignInBrowser = {
  async open(address, callback) {
    const { openAuthSessionAsync } = await import("expo-web-browser");
    const result = await openAuthSessionAsync(address, callback);
    return result.type === "success" ? result.url : undefined;
  },
};

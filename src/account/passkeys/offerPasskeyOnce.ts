/** Offers a new account to sign in with a passkey from now on. There are no passkeys yet. */
export async function offerPasskeyOnce(_userId: string, _isWanted: () => boolean): Promise<void> {}

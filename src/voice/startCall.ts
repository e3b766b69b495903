interface CallOptions {
  botId: string;
  botName: string;
  botColor: string;
}

/** Calls a bot. Calls are not there yet: the chat opens and stays quiet. */
export async function startCall(_: CallOptions): Promise<void> {}

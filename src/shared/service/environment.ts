/** The settings with which a server was started, by variable name. */
export type Environment = Readonly<Record<string, string | undefined>>;

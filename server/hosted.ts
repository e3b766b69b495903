/** With `HOSTED=1` this is the hosted service, and not a server of somebody's own. */
export const isHosted = process.env.HOSTED === "1";

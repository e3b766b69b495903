/** Where this server answers, for whoever has to name it: its port may be any. */
let address = "";

export const serverAddress = () => address;
export const setServerAddress = (known: string) => {
  address = known;
};

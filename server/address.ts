/** Where this server answers, for whoever has to name it: its port may be any. */
let address = "";
let secureAddress = "";

export const serverAddress = () => address;
export const setServerAddress = (known: string) => {
  address = known;
};

/** The same under https. */
export const secureServerAddress = () => secureAddress;
export const setSecureServerAddress = (known: string) => {
  secureAddress = known;
};

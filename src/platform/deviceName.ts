import { Platform } from "react-native";

interface AndroidConstants {
  Manufacturer?: string;
  Model?: string;
}

const { Manufacturer = "", Model = "" } = Platform.constants as AndroidConstants;
const isNamedInModel = Model.toLowerCase().startsWith(Manufacturer.toLowerCase());

/** What its maker calls this device. Empty where it has no name. */
export const deviceName: string = isNamedInModel
  ? Model
  : `${Manufacturer.charAt(0).toUpperCase()}${Manufacturer.slice(1)} ${Model}`.trim();

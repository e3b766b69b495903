import { getDocumentAsync } from "expo-document-picker";
import type { ImagePickerAsset } from "expo-image-picker";

/**
 * Files that the user chooses: photos, a picture taken now, documents. Each opens a window of the
 * system, which gives nothing when the user leaves it. In browsers the libraries do the same.
 */
export type Pickers = {
  photos: () => Promise<PickedPhoto[]>;
  /** "denied" when the app may not use the camera. */
  takePhoto: () => Promise<PickedPhoto | "denied" | undefined>;
  documents: () => Promise<PickedFile[]>;
  /** Gives the address of a smaller copy, in proportion. */
  resizePhoto: (uri: string, to: PhotoSize) => Promise<string>;
};

export type PickedFile = { uri: string; name: string | undefined; mimeType: string | undefined };
export type PickedPhoto = PickedFile & { id: string | undefined; width: number; height: number };
export type PhotoSize = {
  edge: { width: number } | { height: number };
  format: "png" | "jpeg";
  quality: number;
};

// Opening a picker is rare, and its library is none of the first screen's business.
const imagePicker = () => import("expo-image-picker");

const photoOf = (asset: ImagePickerAsset): PickedPhoto => ({
  uri: asset.uri,
  id: asset.assetId ?? undefined,
  name: asset.fileName ?? undefined,
  mimeType: asset.mimeType,
  width: asset.width,
  height: asset.height,
});

export const pickers: Pickers = {
  photos: async () => {
    const { launchImageLibraryAsync } = await imagePicker();
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: "images",
      allowsMultipleSelection: true,
      quality: 1,
    });
    return (assets ?? []).map(photoOf);
  },
  takePhoto: async () => {
    const { requestCameraPermissionsAsync, launchCameraAsync } = await imagePicker();
    if (!(await requestCameraPermissionsAsync()).granted) return "denied";
    const { assets } = await launchCameraAsync({ quality: 1 });
    return assets?.[0] && photoOf(assets[0]);
  },
  documents: async () => {
    const { assets } = await getDocumentAsync({ multiple: true, copyToCacheDirectory: true });
    return (assets ?? []).map(({ uri, name, mimeType }) => ({ uri, name, mimeType }));
  },
  resizePhoto: async (uri, { edge, format, quality }) => {
    const { ImageManipulator, SaveFormat } = await import("expo-image-manipulator");
    const resized = await ImageManipulator.manipulate(uri).resize(edge).renderAsync();
    const saved = await resized.saveAsync({
      format: format === "png" ? SaveFormat.PNG : SaveFormat.JPEG,
      compress: quality,
    });
    return saved.uri;
  },
};

import { getDocumentAsync } from "expo-document-picker";
import type { ImagePickerAsset } from "expo-image-picker";
import { plainType } from "./place";

/**
 * Files that the user chooses: photos, a picture taken now, documents. Each opens a window of the
 * system, which gives nothing when the user leaves it. In browsers the libraries do the same.
 */
export type Pickers = {
  photos: (limit: number) => Promise<PickedPhoto[]>;
  /** "denied" when the app may not use the camera. */
  takePhoto: () => Promise<PickedPhoto | "denied" | undefined>;
  /** What was taken or chosen while the system had ended the app. Each is given once. */
  waitingPhotos: () => Promise<PickedPhoto[]>;
  documents: () => Promise<PickedFile[]>;
  /** For a photo that came without its size, say from another app. */
  photoSize: (uri: string) => Promise<Pick<PickedPhoto, "width" | "height">>;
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
const imageManipulator = () => import("expo-image-manipulator");

const photoOf = (asset: ImagePickerAsset): PickedPhoto => ({
  uri: asset.uri,
  id: asset.assetId ?? undefined,
  name: asset.fileName ?? undefined,
  mimeType: asset.mimeType,
  width: asset.width,
  height: asset.height,
});

export const pickers: Pickers = {
  photos: async (selectionLimit) => {
    const { launchImageLibraryAsync } = await imagePicker();
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: "images",
      allowsMultipleSelection: true,
      selectionLimit,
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
  waitingPhotos: async () => {
    const { getPendingResultAsync } = await imagePicker();
    const result = await getPendingResultAsync();
    return result && "assets" in result ? (result.assets ?? []).map(photoOf) : [];
  },
  documents: async () => {
    // The library would copy each file, however large, on the thread that draws.
    const { assets } = await getDocumentAsync({ multiple: true, copyToCacheDirectory: false });
    return (assets ?? []).map(({ uri, name, mimeType }) => ({
      uri,
      name,
      mimeType: plainType(mimeType) ?? undefined,
    }));
  },
  photoSize: async (uri) => {
    const { ImageManipulator } = await imageManipulator();
    const picture = await ImageManipulator.manipulate(uri).renderAsync();
    const { width, height } = picture;
    picture.release();
    return { width, height };
  },
  resizePhoto: async (uri, { edge, format, quality }) => {
    const { ImageManipulator, SaveFormat } = await imageManipulator();
    const resized = await ImageManipulator.manipulate(uri).resize(edge).renderAsync();
    const saved = await resized.saveAsync({
      format: format === "png" ? SaveFormat.PNG : SaveFormat.JPEG,
      compress: quality,
    });
    return saved.uri;
  },
};

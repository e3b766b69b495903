import { Redirect } from "expo-router";
import { lazy } from "react";

/** Only while developing. A released app neither shows the gallery nor contains it. */
const Gallery = __DEV__ ? lazy(() => import("@/ui/gallery/Gallery")) : () => <Redirect href="/" />;

export default Gallery;

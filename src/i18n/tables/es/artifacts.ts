export default {
  "Saved {name} locally": "{name} se guardó en el dispositivo",
  "Could not share image": "No se pudo compartir la imagen",
  "Close image": "Cerrar imagen",
  "Could not load image": "No se pudo cargar la imagen",
};

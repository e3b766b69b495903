export default {
  "Saved {name} locally": "{name} wurde lokal gespeichert",
  "Could not share image": "Bild konnte nicht geteilt werden",
  "Close image": "Bild schließen",
  "Could not load image": "Bild konnte nicht geladen werden",
};

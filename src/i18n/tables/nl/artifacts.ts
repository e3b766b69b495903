export default {
  "Saved {name} locally": "{name} opgeslagen op dit apparaat",
  "Could not share image": "Afbeelding kon niet worden gedeeld",
  "Close image": "Afbeelding sluiten",
  "Could not load image": "Afbeelding kon niet worden geladen",
};

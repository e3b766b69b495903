export default {
  "Saved {name} locally": "{name} lokaal bewaard",
  "Could not share image": "Afbeelding kon niet worden gedeeld",
  "Close image": "Afbeelding sluiten",
  "Could not load image": "Afbeelding kon niet worden geladen",
};

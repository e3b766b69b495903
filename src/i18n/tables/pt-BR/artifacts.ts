export default {
  "Saved {name} locally": "{name} salvo no dispositivo",
};

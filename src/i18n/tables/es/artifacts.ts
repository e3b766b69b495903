export default {
  "Saved {name} locally": "{name} se guardó en el dispositivo",
};

export default {
  "Saved {name} locally": "{name} wurde lokal gespeichert",
};

export default {
  "Saved {name} locally": "{name} lokaal bewaard",
};

export default {
  "Saved {name} locally": "{name}を端末に保存しました",
};

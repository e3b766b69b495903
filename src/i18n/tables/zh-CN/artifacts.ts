export default {
  "Saved {name} locally": "已将 {name} 保存到本地",
};

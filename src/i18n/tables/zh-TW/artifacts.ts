export default {
  "Saved {name} locally": "已將 {name} 儲存到本機",
};

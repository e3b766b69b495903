export default {
  "Saved {name} locally": "已将 {name} 保存到本地",
  "Could not share image": "无法分享图片",
  "Close image": "关闭图片",
  "Could not load image": "无法加载图片",
};

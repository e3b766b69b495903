export default {
  "Saved {name} locally": "已將 {name} 儲存到本機",
  "Could not share image": "無法分享圖片",
  "Close image": "關閉圖片",
  "Could not load image": "無法載入圖片",
};

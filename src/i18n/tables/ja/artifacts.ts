export default {
  "Saved {name} locally": "{name}をデバイスに保存しました",
  "Could not share image": "画像を共有できませんでした",
  "Close image": "画像を閉じる",
  "Could not load image": "画像を読み込めませんでした",
};

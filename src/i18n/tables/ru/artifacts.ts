export default {
  "Saved {name} locally": "{name} сохранён на устройстве",
  "Could not share image": "Не удалось поделиться изображением",
  "Close image": "Закрыть изображение",
  "Could not load image": "Не удалось загрузить изображение",
};

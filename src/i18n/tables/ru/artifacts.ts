export default {
  "Saved {name} locally": "{name} сохранён на устройстве",
};

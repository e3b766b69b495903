export default {
  Close: "Закрыть",
};

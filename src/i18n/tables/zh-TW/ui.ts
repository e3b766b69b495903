export default {
  Close: "關閉",
};

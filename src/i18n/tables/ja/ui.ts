export default {
  Close: "閉じる",
};

export default {
  "Update required": "アップデートが必要です",
  Update: "アップデート",
};

export default {
  "Update required": "需要更新",
  Update: "更新",
};

export default {
  "Update required": "Update vereist",
  Update: "Bijwerken",
};

export default {
  "Update required": "Требуется обновление",
  Update: "Обновить",
};

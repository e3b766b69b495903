export default {
  "Update required": "Atualização necessária",
  Update: "Atualizar",
};

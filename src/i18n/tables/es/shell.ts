export default {
  "Update required": "Actualización necesaria",
  Update: "Actualizar",
};

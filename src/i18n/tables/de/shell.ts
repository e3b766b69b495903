export default {
  "Update required": "Aktualisierung erforderlich",
  Update: "Aktualisieren",
};

export default {
  Close: "Schließen",
  Retry: "Erneut versuchen",
  Cancel: "Abbrechen",
  "Edit name": "Namen bearbeiten",
  Name: "Name",
  Save: "Speichern",
  "Loading…": "Wird geladen …",
  "Group settings": "Gruppeneinstellungen",
  "Bot actions": "Bot-Aktionen",
};

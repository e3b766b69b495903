export default {
  Close: "Sluiten",
  Retry: "Opnieuw proberen",
  Cancel: "Annuleren",
  "Edit name": "Naam bewerken",
  Name: "Naam",
  Save: "Opslaan",
  "Loading…": "Laden…",
  "Group settings": "Groepsinstellingen",
  "Bot actions": "Botacties",
};

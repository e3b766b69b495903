export default {
  "Saved {name} locally": "{name} salvo no dispositivo",
  "Could not share image": "Não foi possível compartilhar a imagem",
  "Close image": "Fechar imagem",
  "Could not load image": "Não foi possível carregar a imagem",
};

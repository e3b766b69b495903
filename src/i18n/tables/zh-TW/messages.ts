export default {
  Copied: "已複製",
  "Copy code": "複製程式碼",
  Copy: "複製",
  "Change model": "更換模型",
  "Replace key": "更換金鑰",
  "Add Model": "新增模型",
  "Model provider": "模型供應商",
  Status: "狀態",
  "Provider message": "供應商訊息",
  Limit: "額度",
  Resets: "重設時間",
  "Technical details": "技術詳細資料",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "這個機器人的回覆因其金鑰達到用量上限而停止。你自己的金鑰有各自的上限。",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "這個機器人的回覆因其金鑰達到每日上限而停止。你自己的金鑰有各自的上限。",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "這個機器人的回覆因其金鑰達到每週上限而停止。你自己的金鑰有各自的上限。",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "這個機器人的回覆因其金鑰達到每月上限而停止。你自己的金鑰有各自的上限。",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "機器人無法回覆，因為其供應商的用量已達上限。",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "機器人無法回覆，因為其供應商的每日用量已達上限。",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "機器人無法回覆，因為其供應商的每週用量已達上限。",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "機器人無法回覆，因為其供應商的每月用量已達上限。",
  "The provider received too many requests to answer this bot.":
    "供應商收到過多要求，無法回應這個機器人。",
  "The provider refused the key this bot used for its reply.":
    "供應商拒絕了這個機器人回覆時使用的金鑰。",
  "The provider couldn't serve the model selected for this bot.":
    "供應商無法提供為這個機器人選擇的模型。",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "機器人未能完成回覆。技術詳細資料中包含所回報的錯誤。",
};

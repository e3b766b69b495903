export default {
  Copied: "已复制",
  "Copy code": "复制代码",
  Copy: "复制",
  "Change model": "更换模型",
  "Replace key": "更换密钥",
  "Add Model": "添加模型",
  "Model provider": "模型提供商",
  Status: "状态",
  "Provider message": "提供商消息",
  Limit: "限额",
  Resets: "重置时间",
  "Technical details": "技术详情",
  "This bot's reply stopped at its key's usage limit. Your own key has its own limits.":
    "此机器人的回复因其密钥达到用量限额而停止。你自己的密钥有单独的限额。",
  "This bot's reply stopped at its key's daily limit. Your own key has its own limits.":
    "此机器人的回复因其密钥达到每日限额而停止。你自己的密钥有单独的限额。",
  "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.":
    "此机器人的回复因其密钥达到每周限额而停止。你自己的密钥有单独的限额。",
  "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.":
    "此机器人的回复因其密钥达到每月限额而停止。你自己的密钥有单独的限额。",
  "The bot couldn't reply because its provider's usage limit was reached.":
    "机器人无法回复，因为其提供商的用量限额已达上限。",
  "The bot couldn't reply because its provider's daily limit was reached.":
    "机器人无法回复，因为其提供商的每日限额已达上限。",
  "The bot couldn't reply because its provider's weekly limit was reached.":
    "机器人无法回复，因为其提供商的每周限额已达上限。",
  "The bot couldn't reply because its provider's monthly limit was reached.":
    "机器人无法回复，因为其提供商的每月限额已达上限。",
  "The provider received too many requests to answer this bot.":
    "提供商收到的请求过多，无法响应此机器人。",
  "The provider refused the key this bot used for its reply.":
    "提供商拒绝了此机器人回复时使用的密钥。",
  "The provider couldn't serve the model selected for this bot.":
    "提供商无法提供为此机器人选择的模型。",
  "The bot couldn't finish its reply. Technical details includes the reported error.":
    "机器人未能完成回复。技术详情中包含所报告的错误。",
};

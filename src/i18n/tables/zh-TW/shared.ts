export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "Tuvi 暫時無法使用。請過幾分鐘再試。",
  "Connect a model in Settings before running bots.": "請先在設定中連接模型，再執行機器人。",
  "This bot has no computer. Choose one in its settings and try again.":
    "這個機器人沒有電腦。請在它的設定中選擇一台，然後重試。",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "這次執行在工作中多次中斷，已經結束。重新傳送訊息即可重試。",
  "The model provider returned an error.": "模型供應商傳回了錯誤。",
  "The model hit its output limit before finishing its reply.":
    "模型還沒寫完回覆就達到了輸出上限。",
  "This connection's request limit is too small. Choose another model.":
    "這個連線的請求上限太小。請選擇其他模型。",
  "This model's context window is too small. Choose another model.":
    "這個模型的上下文視窗太小。請選擇其他模型。",
  "{provider} key hit its limit.": "{provider} 的金鑰已達到上限。",
  "{provider} key hit its daily limit.": "{provider} 的金鑰已達到每日上限。",
  "{provider} key hit its weekly limit.": "{provider} 的金鑰已達到每週上限。",
  "{provider} key hit its monthly limit.": "{provider} 的金鑰已達到每月上限。",
  "{provider} reached its credit limit.": "{provider} 已達到額度上限。",
  "{provider} reached its daily credit limit.": "{provider} 已達到每日額度上限。",
  "{provider} reached its weekly credit limit.": "{provider} 已達到每週額度上限。",
  "{provider} reached its monthly credit limit.": "{provider} 已達到每月額度上限。",
  "{provider} reached its spending limit.": "{provider} 已達到消費上限。",
  "{provider} reached its daily spending limit.": "{provider} 已達到每日消費上限。",
  "{provider} reached its weekly spending limit.": "{provider} 已達到每週消費上限。",
  "{provider} reached its monthly spending limit.": "{provider} 已達到每月消費上限。",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider} 拒絕了 API 金鑰。請檢查連線設定。",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider} 正在限制請求頻率。請稍後再試。",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "這段對話對模型來說太長了，重試也沒有用。請開始新聊天或縮短訊息。",
  "{provider} denied access to this model.": "{provider} 拒絕存取這個模型。",
  "{provider} can't run this model.": "{provider} 無法執行這個模型。",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider} 目前負載過高。請稍後再試。",
  "{provider} couldn't be reached. Check that it's running.":
    "無法連線到 {provider}。請檢查它是否在執行。",
  "{provider} took too long to respond. Try again.": "{provider} 回應時間過長。請重試。",
  "The model returned an unusable response. Try again.": "模型傳回了無法使用的回覆。請重試。",
  "{summary} Resets {date}.": "{summary}將於 {date} 重設。",
  "{summary} No backup model was usable for this request.": "{summary}沒有可用於此請求的備用模型。",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary}備用模型失敗或無法用於此請求。",
  "{summary} Your backup models also failed.": "{summary}你的備用模型也失敗了。",
};

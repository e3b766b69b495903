export default {
  "Tuvi is temporarily unavailable. Try again in a few minutes.":
    "Tuvi 暂时无法使用。请过几分钟再试。",
  "Connect a model in Settings before running bots.": "请先在设置中连接模型，再运行 Bot。",
  "This bot has no computer. Choose one in its settings and try again.":
    "这个 Bot 没有电脑。请在它的设置中选择一台，然后重试。",
  "This run stopped several times while working and was ended. Send your message again to retry.":
    "这次运行在工作中多次中断，已经结束。重新发送消息即可重试。",
  "The model provider returned an error.": "模型提供商返回了错误。",
  "The model hit its output limit before finishing its reply.":
    "模型还没写完回复就达到了输出上限。",
  "This connection's request limit is too small. Choose another model.":
    "这个连接的请求上限太小。请选择其他模型。",
  "This model's context window is too small. Choose another model.":
    "这个模型的上下文窗口太小。请选择其他模型。",
  "{provider} key hit its limit.": "{provider} 的密钥已达到上限。",
  "{provider} key hit its daily limit.": "{provider} 的密钥已达到每日上限。",
  "{provider} key hit its weekly limit.": "{provider} 的密钥已达到每周上限。",
  "{provider} key hit its monthly limit.": "{provider} 的密钥已达到每月上限。",
  "{provider} reached its credit limit.": "{provider} 已达到额度上限。",
  "{provider} reached its daily credit limit.": "{provider} 已达到每日额度上限。",
  "{provider} reached its weekly credit limit.": "{provider} 已达到每周额度上限。",
  "{provider} reached its monthly credit limit.": "{provider} 已达到每月额度上限。",
  "{provider} reached its spending limit.": "{provider} 已达到消费上限。",
  "{provider} reached its daily spending limit.": "{provider} 已达到每日消费上限。",
  "{provider} reached its weekly spending limit.": "{provider} 已达到每周消费上限。",
  "{provider} reached its monthly spending limit.": "{provider} 已达到每月消费上限。",
  "{provider} rejected the API key. Check your connection settings.":
    "{provider} 拒绝了 API 密钥。请检查连接设置。",
  "{provider} is rate limiting requests. Try again shortly.":
    "{provider} 正在限制请求频率。请稍后再试。",
  "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.":
    "这段对话对模型来说太长了，重试也没有用。请开始新聊天或缩短消息。",
  "{provider} denied access to this model.": "{provider} 拒绝访问这个模型。",
  "{provider} can't run this model.": "{provider} 无法运行这个模型。",
  "{provider} is overloaded right now. Try again in a moment.":
    "{provider} 目前负载过高。请稍后再试。",
  "{provider} couldn't be reached. Check that it's running.":
    "无法连接到 {provider}。请检查它是否在运行。",
  "{provider} took too long to respond. Try again.": "{provider} 响应时间过长。请重试。",
  "The model returned an unusable response. Try again.": "模型返回了无法使用的回复。请重试。",
  "{summary} Resets {date}.": "{summary}将于 {date} 重置。",
  "{summary} No backup model was usable for this request.": "{summary}没有可用于此请求的备用模型。",
  "{summary} Backup models failed or were unavailable for this request.":
    "{summary}备用模型失败或无法用于此请求。",
  "{summary} Your backup models also failed.": "{summary}你的备用模型也失败了。",
};

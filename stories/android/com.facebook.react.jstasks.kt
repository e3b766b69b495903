package com.facebook.react.jstasks

import com.facebook.react.bridge.ReactContext

class HeadlessJsTaskConfig(
  val name: String,
  data: Map<String, Any?>,
  timeout: Long,
  val isAllowedInForeground: Boolean,
)

class HeadlessJsTaskContext(private val context: ReactContext) {
  fun startTask(config: HeadlessJsTaskConfig) = (++last).also(context.tasks::add)

  fun finishTask(id: Int) = context.tasks.remove(id)

  companion object {
    private var last = 0

    fun getInstance(context: ReactContext) = HeadlessJsTaskContext(context)
  }
}

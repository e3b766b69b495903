package com.facebook.react.jstasks

import com.facebook.react.bridge.ReactContext

class HeadlessJsTaskConfig(
  val name: String,
  data: Map<String, Any?>,
  timeout: Long,
  val isAllowedInForeground: Boolean,
)

interface HeadlessJsTaskEventListener {
  fun onHeadlessJsTaskStart(taskId: Int)

  fun onHeadlessJsTaskFinish(taskId: Int)
}

class HeadlessJsTaskContext private constructor(private val context: ReactContext) {
  fun startTask(config: HeadlessJsTaskConfig) = (++last).also { context.tasks[it] = config.name }

  fun finishTask(id: Int) {
    context.tasks.remove(id)
    for (listener in context.taskListeners.toList()) listener.onHeadlessJsTaskFinish(id)
  }

  fun addTaskEventListener(listener: HeadlessJsTaskEventListener) {
    context.taskListeners += listener
  }

  fun removeTaskEventListener(listener: HeadlessJsTaskEventListener) {
    context.taskListeners -= listener
  }

  companion object {
    private var last = 0

    fun getInstance(context: ReactContext) = HeadlessJsTaskContext(context)
  }
}

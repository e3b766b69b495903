package app.tuvi.readingorder

import android.view.ViewGroup
import androidx.core.view.ViewCompat
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Screen readers read a list that stands on its head in the order in which one sees it. */
class TuviReadingOrderModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("TuviReadingOrder")

    AsyncFunction("readAsSeen") { tag: Int ->
        val list = appContext.findView<ViewGroup>(tag) ?: return@AsyncFunction
        val own = ViewCompat.getAccessibilityDelegate(list)
        if (own !is AsSeen) ViewCompat.setAccessibilityDelegate(list, AsSeen(own))
      }
      .runOnQueue(Queues.MAIN)
  }
}

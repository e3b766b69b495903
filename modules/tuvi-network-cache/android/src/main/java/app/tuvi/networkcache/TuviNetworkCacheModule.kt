package app.tuvi.networkcache

import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Lets the app forget what one session has read before another begins. */
class TuviNetworkCacheModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("TuviNetworkCache")

    // Nobody waits for it, and a store that can't be read has nothing to forget.
    AsyncFunction<Unit>("clear") { runCatching { replies?.evictAll() } }
  }
}

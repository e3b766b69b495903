package android.widget

import android.app.Activity
import android.view.View

class EditText(context: Activity) : View(context) {
  var imeOptions = SEND

  companion object {
    const val SEND = 4
  }
}

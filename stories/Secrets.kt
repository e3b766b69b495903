package stories

import phone.Phone

private const val SECRETS = "app.tuvi.secrets.TuviSecretsModule"

fun secrets() {
  story("a secret is copied as one, and no picture shows it") {
    val phone = Phone()
    val app = phone.open()
    app.call(SECRETS, "copy", "hush")
    expect("copied", phone.copied, "hush" to true)
    app.call(SECRETS, "setOnScreen", true)
    phone.settle()
    expect("pictured while it is shown", app.isPictured, false)
    phone.leave()
    app.call(SECRETS, "setOnScreen", false)
    phone.settle()
    expect("pictured when the app is left", app.isPictured, false)
    phone.open()
    expect("pictured afterwards", app.isPictured, true)
  }

  story("the keyboard learns nothing of what a child writes") {
    val app = Phone().open()
    expect("learns from a child", app.learns(isChild = true), false)
    expect("learns from its parent", app.learns(isChild = false), true)
  }
}

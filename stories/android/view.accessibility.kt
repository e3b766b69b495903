package android.view.accessibility

class AccessibilityEvent

// What the declarations leave out. They know one kind of number, one kind of text, no exceptions and nothing but public members.
const words = (text) => text.trim().split(/\s+/);

/** A number is an int and a text a CharSequence, as the stricter choice, but for the members named here. */
const KINDS = {
  long: words('Handler.postDelayed'),
  float: words('MotionEvent.getRawX MotionEvent.getRawY'),
  String: words(`Context.getPackageName ContextWrapper.getPackageName Settings.Secure.getString Intent.getStringExtra Object.toString
    AccessibilityNodeInfo.getViewIdResourceName PackageInfo.versionName Build.FINGERPRINT Build.HARDWARE Build.PRODUCT`),
};
export const kindOf = (member) => Object.keys(KINDS).find((kind) => KINDS[kind].some((one) => `.${member}`.endsWith(`.${one}`)));

/** Where that isn't enough: the member as it is, in place of all its forms. */
export const EXACT = {
  'Context.getString': ['String getString(int id)', 'String getString(int id, Object... values)'],
  'Resources.getString': ['String getString(int id)', 'String getString(int id, Object... values)'],
  'Resources.getQuantityString': ['String getQuantityString(int id, int quantity, Object... values)'],
  'Intent.putExtra': ['android.content.Intent putExtra(String name, String value)'],
  'Bundle.putByteArray': ['void putByteArray(String name, byte[] value)'],
  'Bundle.getByteArray': ['byte[] getByteArray(String name)'],
  'View.findViewById': ['<T extends android.view.View> T findViewById(int id)'],
};

export const THROWS = {
  'AssetManager.open': 'java.io.IOException',
  'Messenger.send': 'android.os.RemoteException',
  'PackageManager.getPackageInfo': 'android.content.pm.PackageManager.NameNotFoundException',
  'PackageManager.getApplicationInfo': 'android.content.pm.PackageManager.NameNotFoundException',
};
export const EXCEPTIONS = Object.values(THROWS);

export const PROTECTED = /Activity\.on(?:Create|Destroy|NewIntent|Pause|PostCreate|Resume|Start|Stop)$|\.onServiceConnected$/;

/** Annotations are declared as plain classes. */
export const ANNOTATIONS = {
  'android.webkit.JavascriptInterface': '@interface JavascriptInterface {}',
  'android.annotation.SuppressLint': '@interface SuppressLint { String[] value(); }',
};

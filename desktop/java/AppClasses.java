package @ORRIN_JAVA_NAME@;

import java.util.ArrayList;
import java.util.Arrays;
import java.util.List;

// The classes of the app that the game knows by name.

final class Calls {
    private static final List<String> heard = new ArrayList<>();

    static synchronized void hear(String method, Object... arguments) {
        heard.add(method + Arrays.toString(arguments));
    }
    static synchronized String take() {
        String all = String.join(" ", heard);
        heard.clear();
        return all;
    }
    /** Services answer on threads of their own. By the end of the call they have. */
    static void answer(Runnable report) {
        Thread thread = new Thread(report);
        thread.start();
        try {
            thread.join();
        } catch (InterruptedException stopped) {
            thread.interrupt();
        }
    }
    private Calls() {}
}

final class DeviceInfo {
    static String getUUID() { return "phone-1"; }
    static String getSystemVersion() { return ""; }
    static String getDeviceModel() { return "Ümlaut 한 \uD83D\uDC51"; }
    static String getDeviceName() { throw new IllegalStateException("no name"); }
    static int freeSpace(boolean megabytes) { return megabytes ? 700 : 0; }
    static int totalSpace(boolean megabytes) { return megabytes ? 1000 : 0; }
    // busySpace is missing
    static void setKeepScreenOn(boolean on) { Calls.hear("setKeepScreenOn", on); }
    private DeviceInfo() {}
}

final class Connectivity {
    static boolean isConnectedToInternet() { return true; }
    static boolean isConnectionTypeFast() { return false; }
    static boolean isConnectionTypeMobile() { return true; }
    private Connectivity() {}
}

final class AlertView {
    static void show(String title, String message, String negative, String positive, String neutral) {
        Calls.hear("show", title, message, negative, positive, neutral);
    }
    static native void onNegative();
    static native void onNeutral();
    static native void onPositive();
    private AlertView() {}
}

final class FBLoginWrapper {
    static final class User {
        String id = "7", email = "ada at home", name = "Ada \uD83D", gender = "", birthday = null;
        String location = "here";
    }
    private static boolean isIn;

    static boolean isUserLoggedIn() { return isIn; }
    static String getAccessToken() { return null; }
    static String getUserID() { return isIn ? "ada-7" : ""; }
    static void login() {
        isIn = true;
        Calls.answer(FBLoginWrapper::onFacebookLoggedIn);
    }
    static void logout() { isIn = false; }
    static void getGraphRequest() { Calls.answer(() -> fetchedUserInfo(new User())); }
    static void startGraphRequest() { Calls.hear("startGraphRequest"); }
    static native void onFacebookLoggedIn();
    static native void fetchedUserInfo(Object user);
    private FBLoginWrapper() {}
}

final class SystemHandler {
    static native void JNISystemBridgeFinishRequest();
    private SystemHandler() {}
}

final class TapdaqWrapper {
    static boolean isReady(String placement) { return placement.equals("rewaredVideo"); }
    static void load(String placement) { Calls.hear("load", placement); }
    static void show(String placement) {
        Calls.answer(() -> {
            OnDidLoad();
            OnStart();
            OnRewardVerified("");
            OnClose();
        });
    }
    static native void OnRewardVerified(String reward);
    static native void OnRewardFailure();
    static native void OnDidLoad();
    static native void OnStart();
    static native void OnClose();
    static native void OnError();
    private TapdaqWrapper() {}
}

final class FBAnalyticsWrapper {
    static void AchievedLevelEvent(String level) { Calls.hear("level", level); }
    static void AdClickEvent(String type) { Calls.hear("video", type); }
    static void CompletedTutorialEvent(String content, boolean success) {
        Calls.hear("tutorial", content, success);
    }
    static void SpentCreditsEvent(String category, String item, double value) {
        Calls.hear("credits", category, item, value);
    }
    static void ViewContentEvent(String category, String item) { Calls.hear("view", category, item); }
    private FBAnalyticsWrapper() {}
}

final class FirebaseAnalyticsWrapper {
    static void logEvent(String name) { Calls.hear("event", name); }
    private FirebaseAnalyticsWrapper() {}
}

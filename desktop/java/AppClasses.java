package org.orrin.game;

import java.util.Arrays;

// The classes of the app that the game knows by name.

final class DeviceInfo {
    static String getDeviceModel() { return "Ümlaut 한 \uD83D\uDC51"; }
    static String getUUID() { return "phone-1"; }
    static String getDeviceName() { throw new IllegalStateException("no name"); }
    private DeviceInfo() {}
}

final class Connectivity {
    static boolean isConnectedToInternet() { return true; }
    private Connectivity() {}
}

final class AlertView {
    static String shown = "";
    static void show(String title, String message, String negative, String positive, String neutral) {
        shown = Arrays.asList(title, message, negative, positive, neutral).toString();
    }
    static native void onNegative();
    static native void onNeutral();
    static native void onPositive();
    private AlertView() {}
}

final class FBLoginWrapper {
    static final class User {
        String id = "7", email = "a@b.c", name = "Ada", gender = "", birthday = null, location = "here";
    }
    static native void onFacebookLoggedIn();
    static native void fetchedUserInfo(Object user);
    private FBLoginWrapper() {}
}

final class SystemHandler {
    static native void JNISystemBridgeFinishRequest();
    private SystemHandler() {}
}

final class TapdaqWrapper {
    static native void OnRewardVerified(String reward);
    static native void OnRewardFailure();
    static native void OnDidLoad();
    static native void OnStart();
    static native void OnClose();
    static native void OnError();
    private TapdaqWrapper() {}
}

package org.orrin.game;

import java.util.ArrayList;
import java.util.List;

/** The app around the game, as far as the game can tell. Ends with 0 when all is as it should be. */
public final class Phone {
    private static int failures;

    static native String deviceModel();          // the game asks DeviceInfo
    static native boolean isOnline();            // the game asks Connectivity
    static native boolean survivesAnException(); // the game calls what throws
    static native void showAlert();              // the game shows an alert
    static native void frames(int count);
    static native String events();               // what was posted since the last time

    private static void expect(String what, Object wanted, Object found) {
        if (wanted.equals(found)) return;
        ++failures;
        System.err.println(what + ": expected " + wanted + ", there was " + found);
    }

    public static void main(String[] libraries) throws InterruptedException {
        for (String library : libraries) System.load(library);

        expect("text from Java", "Ümlaut 한 \uD83D\uDC51", deviceModel());
        expect("network", true, isOnline());
        expect("an exception of ours", true, survivesAnException());

        // From threads that the game does not know, all at once.
        List<Thread> threads = new ArrayList<>();
        for (int i = 0; i < 8; ++i) {
            threads.add(new Thread(() -> {
                for (int k = 0; k < 100; ++k) {
                    AlertView.onPositive();
                    FBLoginWrapper.fetchedUserInfo(new FBLoginWrapper.User());
                    TapdaqWrapper.OnStart();
                    TapdaqWrapper.OnRewardVerified("");
                    TapdaqWrapper.OnClose();
                    SystemHandler.JNISystemBridgeFinishRequest();
                }
            }));
        }
        for (Thread thread : threads) thread.start();
        for (Thread thread : threads) thread.join();
        expect("nothing happens on a thread of ours", "", events());
        frames(1);
        expect("presses", "2 ".repeat(800), events());

        AlertView.onNegative();
        AlertView.onNeutral();
        frames(1);
        expect("the other buttons", "8 4 ", events());
        showAlert();
        expect("an alert", "[title, , , yes, ]", AlertView.shown);
        System.exit(failures == 0 ? 0 : 1);
    }
}

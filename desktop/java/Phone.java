package @ORRIN_JAVA_NAME@;

import java.util.ArrayList;
import java.util.List;

/**
 * The app around the game, as far as the game can tell. Ends with 0 when all is as it should be.
 * Arguments: a folder for the player's data, a play or "" for checks of each call, the libraries.
 */
public final class Phone {
    private static int failures;

    static native void open(String folder);
    static native int play(String file, String program);
    static native void frames(int count);
    /** Has the game ask or do something, on this thread or on one that Java does not know. */
    static native String game(String what, boolean onThreadOfItsOwn);
    /** What happened in the game since the last time. */
    static native String events();

    private static void expect(String what, Object wanted, Object found) {
        if (wanted.equals(found)) return;
        ++failures;
        System.err.println(what + ": expected " + wanted + ", there was " + found);
    }

    @SuppressWarnings("restricted")  // loading libraries
    public static void main(String[] words) throws InterruptedException {
        for (int i = 3; i < words.length; ++i) System.load(words[i]);
        if (!words[1].isEmpty()) System.exit(play(words[1], words[2]));
        open(words[0]);
        theGameAsks();
        theAppReports();
        accountsAndVideos();
        System.exit(failures == 0 ? 0 : 1);
    }

    private static void theGameAsks() {
        String[][] answers = {
            {"id", "phone-1"},
            {"model", "Ümlaut 한 \uD83D\uDC51"},
            {"name, which throws", ""},
            {"space: free, total, busy, which is missing", "700 1000 0"},
            {"network: any, fast, mobile", "1 0 1"},
            {"token, which is null", ""},
            {"a class that is missing", ""},
            {"videos ready", "0 1"},
        };
        for (boolean onThreadOfItsOwn : new boolean[] {false, true})
            for (String[] each : answers) expect(each[0], each[1], game(each[0], onThreadOfItsOwn));

        game("load a video", false);
        game("an alert", false);
        game("an alert without texts", false);
        expect("alerts", "load[rewardedruby] show[title, \uFFFDx, no, yes, \uD83D\uDC51] show[, , , , ]",
               Calls.take());
        game("analytics", false);
        expect("analytics", "level[12] video[rewarded_video] tutorial[tutorial, true] "
               + "credits[3, 4, 5.0] view[6, 7] event[opened]", Calls.take());
        game("keep the screen on", false);
        expect("the screen", "setKeepScreenOn[true]", Calls.take());
        // More references than Java keeps for one native call, were they not let go.
        expect("many calls", "ok", game("many calls", true));
    }

    private static void theAppReports() throws InterruptedException {
        // From threads that the game does not know, all at once.
        List<Thread> threads = new ArrayList<>();
        for (int i = 0; i < 8; ++i) {
            threads.add(new Thread(() -> {
                for (int k = 0; k < 100; ++k) {
                    AlertView.onPositive();
                    FBLoginWrapper.fetchedUserInfo(new FBLoginWrapper.User());
                    SystemHandler.JNISystemBridgeFinishRequest();
                }
            }));
        }
        for (Thread thread : threads) thread.start();
        for (Thread thread : threads) thread.join();
        FBLoginWrapper.fetchedUserInfo(null);
        FBLoginWrapper.fetchedUserInfo("no user");
        expect("nothing happens on a thread of ours", "", events());
        frames(1);
        expect("presses", "button 2 ".repeat(800), events());

        AlertView.onNegative();
        AlertView.onNeutral();
        frames(1);
        expect("the other buttons, in order", "button 8 button 4 ", events());
    }

    private static void accountsAndVideos() {
        game("log in", false);
        expect("a login waits for its frame", "", events());
        frames(1);
        expect("a login", "login 3 ", events());
        game("play services", false);
        frames(1);
        expect("no play services on this phone: a guest", "login 99 ", events());

        game("a video", false);
        frames(1);
        expect("a video", "reward 5 while paused ", events());
        expect("after the video", "playing", game("state", false));
        TapdaqWrapper.OnStart();
        TapdaqWrapper.OnError();
        TapdaqWrapper.OnRewardFailure();
        frames(1);
        expect("a video that failed, still open", "paused", game("state", false));
        TapdaqWrapper.OnClose();
        frames(1);
        expect("a video that failed", "playing", game("state", false));
        expect("its reward", "", events());
    }
}

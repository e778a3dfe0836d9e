/** Starts the native tests inside a real machine, with the game's library loaded as the shell loads it. */
public class Main {
    static native int runTests(String[] arguments);

    public static void main(String[] arguments) {
        System.loadLibrary("game");
        System.loadLibrary("java_tests");
        System.exit(runTests(arguments));
    }
}

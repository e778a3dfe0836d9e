/** Starts the native tests in a JVM, with the game's library loaded as by the shell. */
public class Main {
    static native int runTests(String[] arguments);

    public static void main(String[] arguments) {
        System.loadLibrary("game");
        System.loadLibrary("java_tests");
        System.exit(runTests(arguments));
    }
}

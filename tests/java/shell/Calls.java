package shell;

import java.util.ArrayList;

/** Records the calls that the game makes to the test versions of the shell's classes. */
public class Calls {
    private static final ArrayList<String> calls = new ArrayList<>();

    /** The return value of all methods that return a text. */
    public static String answer = "";

    public static void note(String method, Object... arguments) {
        for (Object argument : arguments) method += " " + argument;
        calls.add(method);
    }

    public static String ask(String method, Object... arguments) {
        note(method, arguments);
        return answer;
    }

    public static ArrayList<String> take() {
        ArrayList<String> taken = new ArrayList<>(calls);
        calls.clear();
        return taken;
    }

    public static void setAnswer(String text) {
        answer = text;
    }
}

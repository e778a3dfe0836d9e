package shell;

import java.util.ArrayList;

/** What the game has asked the shell's stand-ins for since the last look. */
public class Calls {
    private static final ArrayList<String> calls = new ArrayList<>();

    /** Answers given ahead, for methods that return a text. */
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

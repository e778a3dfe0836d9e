import java.util.ArrayList;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.stream.IntStream;

/** Methods of all kinds for the native tests to call. */
public class Probe {
    private String name = "nobody";

    public Probe() {}

    public Probe(String name) {
        this.name = name;
    }

    public String getName() {
        return name;
    }

    public void setName(String name) {
        this.name = name;
    }

    static String echo(String text) {
        return text;
    }

    static String kinds(boolean z, byte b, char c, short s, int i, long j, float f, double d) {
        return z + " " + b + " " + c + " " + s + " " + i + " " + j + " " + f + " " + d;
    }

    static long large() {
        return 1L << 40;
    }

    static double half() {
        return 0.5;
    }

    static List<Object> list(ArrayList<Object> given) {
        List<Object> all = new ArrayList<>(given);
        all.add(given.size());
        return all;
    }

    static Map<String, Object> map(Map<String, Object> given) {
        Map<String, Object> all = new HashMap<>();
        for (String key : given.keySet()) all.put(key + "!", given.get(key));
        return all;
    }

    static String names(ArrayList<Probe> probes) {
        String all = "";
        for (Probe probe : probes) all += probe.name + ";";
        return all;
    }

    static Probe find(String name) {
        return name == null ? null : new Probe(name);
    }

    /** Causes `count` null references on several threads at once. The JVM detects each by a processor fault. */
    static int meetNulls(int count) {
        return (int) IntStream.range(0, count).parallel().filter(i -> isNull(find(null))).count();
    }

    private static boolean isNull(Probe probe) {
        try {
            return probe.name == null;
        } catch (NullPointerException expected) {
            return true;
        }
    }

    static String fail(String reason) {
        throw new IllegalStateException(reason);
    }
}

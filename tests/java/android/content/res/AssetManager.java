package android.content.res;

import java.io.FileInputStream;
import java.io.IOException;
import java.io.InputStream;

/** Reads packaged files from the project's folders. On a device they are in the installed archive. */
public class AssetManager {
    public InputStream open(String name) throws IOException {
        try {
            return new FileInputStream("build/package/" + name);
        } catch (IOException missing) {
            return new FileInputStream("data/" + name);
        }
    }
}

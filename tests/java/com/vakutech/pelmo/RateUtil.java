package com.vakutech.pelmo;

import static shell.Calls.*;

public class RateUtil {
    static void rate() { note("rate"); }
}

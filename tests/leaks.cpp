// What the sanitizer must know to tell our leaks from what drivers and libraries keep until the process ends.

/// Drivers stay loaded: the memory that they hold is found through their own variables.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions() {
    // Font patterns hold distances in place of addresses. The scripts' memory is their own, so what it points to looks lost.
    return "leak:libfontconfig\nleak:game::binding::pushObject\n";
}

extern "C" const char* __asan_default_options() {
    // What drivers keep for each thread is found without this. With it, the search for leaks now and then reads a wild address.
    return "intercept_tls_get_addr=0";
}

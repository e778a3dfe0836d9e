// Settings of the address sanitizer. They separate the project's own leaks from memory that drivers and libraries keep until the process
// ends.

/// Keeps drivers loaded. If a driver were unloaded, the leak check would report as leaked what the driver's global variables point to.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions() {
    // Fontconfig stores offsets in place of pointers, and the script interpreter uses an allocator of its own, so the leak check does not
    // find references to their memory. On a display without a session bus, D-Bus keeps the memory of its failed search for one.
    return "leak:libfontconfig\nleak:game::binding::pushObject\nleak:libdbus\n";
}

extern "C" const char* __asan_default_options() {
    // The sanitizer sometimes records a wrong address for thread-local storage, and the leak check then crashes. Without these records it
    // still finds the drivers' memory. Freed memory is reused after 64 MB instead of 256 MB, because new objects are then more often in
    // the processor's cache.
    return "intercept_tls_get_addr=0:quarantine_size_mb=64";
}

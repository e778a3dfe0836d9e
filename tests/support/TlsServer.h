/*
 * Runs `openssl` as a child process for the lifetime of the object: the constructor creates a key
 * and certificate, starts the server and reads its process id and port from the output, and the
 * destructor ends it.
 */
#pragma once

#include <signal.h>

#include <cstdio>
#include <cstdlib>
#include <string>

#include "engine/device/Files.h"

/// The TLS server of the `openssl` program, with a self-signed certificate.
class TlsServer {
public:
    TlsServer() {
        engine::Files::shared()->createDirectory(engine::Files::shared()->getWritablePath());
        std::string key = engine::Files::shared()->getWritablePath() + "key.pem";
        // The shell prints its own id, and `exec` keeps that id for the server; port 0 lets the
        // system choose a free one.
        std::string command =
            "openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2 -subj /CN=localhost "
            "-addext subjectAltName=DNS:localhost -keyout " +
            key + " -out " + certificate +
            " 2>/dev/null && echo $$ && "
            "exec openssl s_server -4 -accept 0 -www -naccept 9 -key " +
            key + " -cert " + certificate + " 2>/dev/null";
        m_output = popen(command.c_str(), "r");
        char line[200];
        if (std::fgets(line, sizeof line, m_output)) m_process = std::atoi(line);
        while (port == 0 && std::fgets(line, sizeof line, m_output)) std::sscanf(line, "ACCEPT %*[^:]:%d", &port);
    }
    ~TlsServer() {
        // End the server first, because `pclose` waits for it to exit.
        if (m_process > 0) kill(m_process, SIGTERM);
        pclose(m_output);
    }
    std::string certificate = engine::Files::shared()->getWritablePath() + "certificate.pem";
    int port = 0;

private:
    std::FILE* m_output = nullptr;
    int m_process = 0;
};

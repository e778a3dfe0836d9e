/*
 * Answers HTTP on a thread of its own: `received` waits until a request is whole, records its raw
 * text, sends the current reply and closes the connection. Tests set replies and read requests
 * from their own thread, so those methods take the lock.
 */
#pragma once

#include <string>
#include <vector>

#include "server/TcpServer.h"

/// HTTP server that records its requests and gives the same reply to each.
class CannedServer : public server::TcpServer {
public:
    CannedServer() {
        listen();
        startThread();
    }
    // Stop here and not only in the base class: the thread calls the overrides and uses the
    // members of this class, which are destroyed before the base destructor runs.
    ~CannedServer() override { stop(); }
    std::string address() const { return "http://127.0.0.1:" + std::to_string(port()) + "/"; }
    /// Sets the reply to all further requests, with its headers, and its delay in seconds.
    void give(const std::string& answer, double delay = 0) {
        std::lock_guard<std::recursive_mutex> lock(m_mutex);
        m_answer = answer;
        m_delay = delay;
    }
    void giveBody(const std::string& body) {
        give("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
    }
    std::vector<std::string> requests() const {
        std::lock_guard<std::recursive_mutex> lock(m_mutex);
        return m_requests;
    }

private:
    std::unique_ptr<Connection> accept() override { return std::make_unique<Connection>(); }
    void received(Connection& connection) override {
        std::size_t end = connection.in.find("\r\n\r\n"), length = connection.in.find("Content-Length: ");
        if (end == std::string::npos) return;
        // If the header is missing, `length` is `npos`, which is never below `end`, so the body
        // counts as empty. The 16 skips "Content-Length: " itself.
        std::size_t body = length < end ? std::stoul(connection.in.substr(length + 16)) : 0;
        // The 4 is the blank line after the headers. An incomplete body stays in `connection.in`
        // until more bytes arrive.
        if (connection.in.size() < end + 4 + body) return;
        m_requests.push_back(connection.in);
        connection.in.clear();
        connection.send(m_answer, m_delay);
        connection.close();
    }
    std::string m_answer = "HTTP/1.1 200 OK\r\nX-Kind: canned\r\nContent-Length: 4\r\n\r\nbody";
    double m_delay = 0;
    std::vector<std::string> m_requests;
};

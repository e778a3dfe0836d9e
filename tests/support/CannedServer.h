#pragma once

#include <string>
#include <vector>

#include "server/TcpServer.h"

/// Remembers what it was asked and gives the same answer to all.
class CannedServer : public server::TcpServer {
public:
    std::string answer = "HTTP/1.1 200 OK\r\nX-Kind: canned\r\nContent-Length: 4\r\n\r\nbody";
    double delay = 0;
    CannedServer() {
        listen();
        startThread();
    }
    ~CannedServer() override { stop(); }
    std::string address() const { return "http://127.0.0.1:" + std::to_string(port()) + "/"; }
    std::vector<std::string> requests() const {
        std::lock_guard<std::recursive_mutex> lock(m_mutex);
        return m_requests;
    }

private:
    std::unique_ptr<Connection> accept() override { return std::make_unique<Connection>(); }
    void received(Connection& connection) override {
        std::size_t end = connection.in.find("\r\n\r\n"), length = connection.in.find("Content-Length: ");
        if (end == std::string::npos) return;
        std::size_t body = length < end ? std::stoul(connection.in.substr(length + 16)) : 0;
        if (connection.in.size() < end + 4 + body) return;
        m_requests.push_back(connection.in);
        connection.in.clear();
        connection.send(answer, delay);
        connection.close();
    }
    std::vector<std::string> m_requests;
};

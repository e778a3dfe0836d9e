#pragma once

#include <functional>
#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Panel for a log-in with a typed address and player id, without the account service. The loading scene keeps it hidden.
class ConnectionPanel : public Node {
public:
    struct Connection {
        std::string uid, host, port, logHost, logPort;
    };
    /// Returns the connection that the last log-in stored on the device, with default values for what is missing.
    static Connection stored();

    static ConnectionPanel* create(std::function<void()> logIn);
    bool init(std::function<void()> logIn);
    Connection typed() const;

private:
    using Node::init;
    EditBox* addBox(const std::string& text, float y, int maxLength);
    void addButton();
    void onLoginClick(Object*, ControlEvent) { m_logIn(); }

    std::function<void()> m_logIn;
    CCSafeObject<EditBox> m_uidEdit, m_ipEdit, m_portEdit, m_udpIpEdit, m_udpPortEdit;
};

}

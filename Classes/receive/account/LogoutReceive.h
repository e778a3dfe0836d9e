#pragma once

class DseLogout;

namespace game {

/// The server has ended the log-in.
class LogoutReceive {
public:
    static void handleResponse(const DseLogout& reply, int index);
};

}

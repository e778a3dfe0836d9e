#pragma once

class DseLoad;

namespace game {

/// An answer during the log-in that contains no data. The game ignores it.
class LoadReceive {
public:
    static void handleResponse(const DseLoad& reply, int index);
};

}

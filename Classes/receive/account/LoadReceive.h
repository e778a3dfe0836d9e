#pragma once

class DseLoad;

namespace game {

/// Handler for a message that contains no data. Does nothing.
class LoadReceive {
public:
    static void handleResponse(const DseLoad& reply, int index);
};

}

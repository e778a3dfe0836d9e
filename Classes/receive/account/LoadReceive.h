#pragma once

class DseLoad;

namespace game {

/// An answer of the log-in group that contains no data.
class LoadReceive {
public:
    static void handleResponse(const DseLoad& reply, int index);
};

}

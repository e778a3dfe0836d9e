#pragma once

class DseLoad;

namespace game {

/// An answer of the log-in family that brings nothing.
class LoadReceive {
public:
    static void handleResponse(const DseLoad& reply, int index);
};

}

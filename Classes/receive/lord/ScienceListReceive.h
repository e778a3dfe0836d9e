#pragma once

class DseScienceLst;

namespace game {

/// The levels of all research, and when the running one ends.
class ScienceListReceive {
public:
    static void handleResponse(const DseScienceLst& reply);
};

}

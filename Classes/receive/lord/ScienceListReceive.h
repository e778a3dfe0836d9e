#pragma once

class DseScienceLst;

namespace game {

/// Handles the list with the levels of all research and the end time of the running one.
class ScienceListReceive {
public:
    static void handleResponse(const DseScienceLst& reply);
};

}

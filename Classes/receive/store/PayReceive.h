#pragma once

class DsePayPush;

namespace game {

/// Handles the list of the offers for money that are on sale now.
class PayReceive {
public:
    static void handlePayPushResponse(const DsePayPush& push);
};

}

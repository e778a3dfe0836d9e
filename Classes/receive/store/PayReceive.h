#pragma once

class DsePayPush;

namespace game {

/// The offers for money that are on sale now.
class PayReceive {
public:
    static void handlePayPushResponse(const DsePayPush& push);
};

}

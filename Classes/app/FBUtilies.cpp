/*
 * Reports purchases and speed-ups to a Java class through static calls. The signature string must
 * match the argument list in order and type, so change both together with the Java method.
 */
#include "Classes/app/FBUtilies.h"

#include "engine/device/Shell.h"

namespace game {

namespace {
const std::string bridge = "com/dro/vek/sns/FBUtil";
}

void FBUtilies::appEventPurchaseItem(const Purchase& purchase, int playerLevel, int cityLevel) {
    // The item id goes over twice, as the fourth int and as the first string.
    engine::Shell::call(bridge, "appPurchaseItem", "(IIIILjava/lang/String;IIILjava/lang/String;)V",
                        {purchase.page, playerLevel, cityLevel, purchase.itemId, std::to_string(purchase.itemId), purchase.unitPrice,
                         purchase.count, purchase.totalPrice, purchase.source});
}

void FBUtilies::appEventSpeedUp(int cityLevel, int playerLevel, int kind, int goldSteps) {
    engine::Shell::call(bridge, "appEventSpeedUp", "(IIII)V", {cityLevel, playerLevel, kind, goldSteps});
}

}

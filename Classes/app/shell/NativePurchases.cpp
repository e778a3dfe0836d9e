/*
 * Turns the stores' Java callbacks into calls of `PayController`. A callback copies the Java
 * strings it needs while it still runs on the shell's thread, then queues the call for the main
 * thread. `onPayCallback` and `callPaymentCheck` are preceded by `comeBack`, which marks the
 * player as back in the game. The request for the user's id is the exception: it is answered
 * directly.
 */
#include <jni.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Java.h"

// JNI functions with which the Android shell reports the result of a purchase. The shell calls them on other threads, so they pass the
// result to the main thread.

using namespace game;

namespace {
/// Calls a method of the payment controller on the main thread. The strings are the method's arguments.
template <class Method, class... Texts>
void handOver(JNIEnv* env, Method method, Texts... texts) {
    // The strings are converted before the lambda is queued, because `env` and the `jstring`
    // references are valid only during the JNI call. The tuple keeps the copies until `std::apply`
    // spreads them as arguments.
    Director::getInstance()->performOnMainThread([method, arguments = std::make_tuple(java::toString(env, texts)...)] {
        std::apply([method](const auto&... each) { (payments()->*method)(each...); }, arguments);
    });
}

void later(std::function<void()> work) { Director::getInstance()->performOnMainThread(std::move(work)); }
// Changes the flag on the main thread, as the result itself is handled there.
void comeBack() {
    later([] { data()->isInOuterActivity = false; });
}
}

// JNI finds these functions by name: package, class and method, joined by underscores. Renaming
// one side breaks the link.
#define STORE(NAME) extern "C" JNIEXPORT void JNICALL Java_##NAME
#define NATIVE(NAME) STORE(org_lumo_ext_Native_##NAME)

// Runs on the caller's thread, because Java needs the value as the result of this call.
extern "C" JNIEXPORT jstring JNICALL Java_org_dro_VEK_Pay_nativeGetUserUid(JNIEnv* env, jclass) {
    return java::fromString(env, PayController::getUserUid());
}

STORE(org_dro_VEK_Pay_nativeOnPayCallback)(JNIEnv* env, jclass, jint code, jstring message) {
    comeBack();
    later([code, text = java::toString(env, message)] { payments()->onPayCallback(code, text); });
}

// Only the code is passed on; the message is ignored.
STORE(org_dro_VEK_Payment_nativeCallPayFailed)(JNIEnv*, jclass, jint code, jstring) {
    later([code] { payments()->onPayFailed(code); });
}

STORE(org_dro_VEK_Payment_nativeCallPaySuccess)
(JNIEnv* env, jclass, jstring orderId, jstring purchaseTime, jstring productId, jstring signData, jstring signature) {
    comeBack();
    handOver(env, &PayController::callPaymentCheck, orderId, purchaseTime, productId, signData, signature);
}

STORE(com_dro_vek_PayGoogle_nativeCallPayInfo)(JNIEnv* env, jclass, jstring prices) {
    handOver(env, &PayController::takeStorePrices, prices);
}

NATIVE(nativeEnableQueryHistoryPurchase)(JNIEnv*, jclass) {
    later([] { GameController::getInstance()->enableQueryHistoryPurchase(); });
}

// Java gives no reason here, so the payment is treated as cancelled.
NATIVE(nativeAndroidPaymentFail)(JNIEnv*, jclass) {
    later([] { payments()->onPayCancel(); });
}

NATIVE(nativeTstorePaymentSuccess)(JNIEnv* env, jclass, jstring txid, jstring signdata, jstring itemId) {
    handOver(env, &PayController::callPaymentTstoreSendGoods, txid, signdata, itemId);
}

NATIVE(nativeNstorePaymentSuccess)(JNIEnv* env, jclass, jstring paymentSeq, jstring nonce, jstring itemId) {
    handOver(env, &PayController::callPaymentNstoreSendGoods, paymentSeq, nonce, itemId);
}

NATIVE(nativeCafebazaarPaymentSuccess)(JNIEnv* env, jclass, jstring orderId, jstring purchaseToken, jstring sku, jstring itemId) {
    handOver(env, &PayController::callPaymentCafebazaarSendGoods, orderId, purchaseToken, sku, itemId);
}

NATIVE(nativeTencentPaymentSuccess)(JNIEnv* env, jclass, jstring orderId, jstring openid, jstring itemId) {
    handOver(env, &PayController::callPaymentTencentSendGoods, orderId, openid, itemId);
}

// The arguments must follow the order of the controller's parameters. All six are strings, so the
// compiler cannot detect a swap.
NATIVE(nativeAmazonPaymentSuccess)
(JNIEnv* env, jclass, jstring productType, jstring purchaseTime, jstring sku, jstring userId, jstring orderId, jstring itemId) {
    handOver(env, &PayController::callPaymentAmazonSendGoods, productType, purchaseTime, sku, userId, orderId, itemId);
}

#pragma once

namespace game {

enum class UMErrorCode { CreateFile = 0, Network = 1, NoNewVersion = 2, Uncompress = 3, AlreadyRunning = 4 };

/// Receives the progress and the result of an update of the game's data, on the main thread.
class UpdateManagerDelegateProtocol {
public:
    virtual ~UpdateManagerDelegateProtocol() = default;
    virtual void onError(UMErrorCode) {}
    virtual void onProgress(int /*percent*/) {}
    virtual void onSuccess() {}
};

}

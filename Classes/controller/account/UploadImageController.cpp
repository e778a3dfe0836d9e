#include "Classes/controller/account/UploadImageController.h"

namespace game {

UploadImageController* UploadImageController::shared() {
    static Ref<UploadImageController> instance = adopt(new UploadImageController);
    return instance;
}

}

/*
 * Sends a picked picture to a web gateway and shows a hint with the result. `onUploadImage`
 * subscribes to the picker's notification and opens the picker; `getHeadImgBack` receives the
 * file's path, builds a signed command and posts both over HTTP. The response goes through
 * `parseResponseData`, whose dictionary decides between `onLoadHeadCmd` and the failure hint. The
 * user id and the picture's number are read when the path arrives, not when the picker opens.
 */
#include "Classes/controller/account/UploadImageController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/command/lord/ProfileCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/HFHttpClient.h"
#include "engine/device/Files.h"
#include "engine/device/Json.h"

namespace game {

namespace {
constexpr const char* photoPicked = "MSG_GetHeadImgUrl";
/// The last six digits of a picture number are the picture's version; the digits before them are its state.
constexpr int versionsInRound = 1000000;
constexpr int accepted = 1;

/// Uploaded portraits are off, unless a developer turns them on with the setting "ownPictures".
const InitStepEntry s_switch(43,
                             [](Dictionary*) { UploadImageController::shared()->setUploadImageFlag(Settings::get("ownPictures") == "1"); });
}

UploadImageController* UploadImageController::shared() {
    static Ref<UploadImageController> instance = adopt(new UploadImageController);
    return instance;
}

void UploadImageController::onUploadImage(int source) {
    // Subscribes before the picker opens, so that its answer finds the observer. `getHeadImgBack`
    // removes the observer again, so one subscription handles one answer.
    news()->addObserver(this, &UploadImageController::getHeadImgBack, photoPicked);
    data()->isPickingPicture = true;
    CCCommonUtils::onUploadPhoto(data()->playerInfo.uid, source, 1);
}

std::string UploadImageController::commandText(const std::string& uid, int pictureVersion) {
    // The id is inserted into the JSON text without quotes, so it must be a number.
    if (uid.empty() || uid.find_first_not_of("0123456789") != std::string::npos) return "";
    // The remainder drops the state: 3000007 gives 7, so the sequence is "8".
    const std::string sequence = std::to_string(pictureVersion % versionsInRound + 1);
    // The signed text repeats the command's name, the id and the sequence from the JSON below. A
    // change there has to be made here too, or the key no longer belongs to what is sent.
    std::string key =
        MD5(Settings::get("uploadSalt") + "data0commandNameuser/UploadPhotoparams0gameuid" + uid + "photo_seq" + sequence).toString();
    for (char& digit : key) digit = static_cast<char>(std::toupper(digit));
    return R"({"data":[{"commandName":"user/UploadPhoto","params":[{"photo_seq":")" + sequence + R"(","gameuid":)" + uid +
           R"(}]}],"authkey":")" + key + R"("})";
}

void UploadImageController::getHeadImgBack(Object* path) {
    news()->removeObserver(this, photoPicked);
    const auto* file = dynamic_cast<String*>(path);
    if (!file) return;
    const std::string command = commandText(data()->playerInfo.uid, data()->playerInfo.picVer);
    if (command.empty()) return onLoadHeadImgFail();

    const Ref<HFHttpRequest> request = adopt(new HFHttpRequest);
    request->setRequestType(HttpRequest::Type::Post);
    request->setUrl(Settings::get("web") + "/gameservice/www/gateway/json.php");
    request->setTag("UploadPhoto");
    request->setResponseCallback(this, &UploadImageController::onHttpRequestCompleted);
    request->setRequestData(command);
    // An empty path skips this block, and the request then carries the command without a file. A
    // path to a file that does not exist ends with the failure hint.
    if (!file->text().empty()) {
        if (!Files::shared()->isFileExist(file->text())) return onLoadHeadImgFail();
        request->setHeaders({"Expect:"});
        request->setUploadFile(Files::shared()->fullPathForFilename(file->text()));
    }
    HFHttpClient::getInstance()->send(request);
}

void UploadImageController::onHttpRequestCompleted(HFHttpClient*, HFHttpResponse* response) {
    if (response && response->isSucceed())
        onLoadHeadCmd(parseResponseData(response->getResponseData()));
    else
        onLoadHeadImgFail();
}

Dictionary* UploadImageController::parseResponseData(const std::string& body) {
    // An empty body is not parsed. It gets the same error row as an answer whose status is not 1.
    if (!body.empty() && Json::parse(body, "the picture gateway's answer").item("response").item(0).getInt("status") == accepted)
        return Dictionary::create();
    return rowOf({{"errorCode", -1}, {"errorMsg", "Invalid Response data!"}});
}

void UploadImageController::onLoadHeadCmd(const Dictionary* result) {
    if (result->has("errorCode")) return onLoadHeadImgFail();
    (new UpdatePicCommand)->sendAndRelease();
    flyHintById(texts::photoUploaded);
}

void UploadImageController::onLoadHeadImgFail() { flyHintById(texts::photoCouldNotUpload); }

}

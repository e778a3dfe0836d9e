#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class HFHttpClient;
class HFHttpResponse;

/// Uploads a photo from the device as the player's head picture.
class UploadImageController : public Object {
public:
    static UploadImageController* shared();
    /// 0: switched off, as after log-in. Then no uploaded picture is loaded.
    int getUploadImageFlag() const { return m_flag; }
    void setUploadImageFlag(int flag) { m_flag = flag; }

    /// Lets the shell pick a photo from this source, camera or album, and sends it. A hint tells how it went.
    void onUploadImage(int source);
    /// The signed command that goes with the file; "" for a user id that is no number.
    static std::string commandText(const std::string& uid, int pictureVersion);
    /// Empty for a success, else with "errorCode".
    static Dictionary* parseResponseData(const std::string& body);

private:
    void getHeadImgBack(Object* path);
    void onHttpRequestCompleted(HFHttpClient* client, HFHttpResponse* response);
    void onLoadHeadCmd(const Dictionary* result);
    void onLoadHeadImgFail();

    int m_flag = 0;
};

}

#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class HFHttpClient;
class HFHttpResponse;

/// Uploads a photo from the device as the player's portrait.
class UploadImageController : public Object {
public:
    static UploadImageController* shared();
    /// Returns 1 if players may use uploaded portraits. With 0, the game neither loads nor uploads any.
    int getUploadImageFlag() const { return m_flag; }
    void setUploadImageFlag(int flag) { m_flag = flag; }

    /// Lets the player pick a photo from `source` (camera or album), uploads it, and shows a hint with the result.
    void onUploadImage(int source);
    /// Returns the signed command that is sent with the file; "" if the user id is not a number.
    static std::string commandText(const std::string& uid, int pictureVersion);
    /// Reads the web service's response to an upload. Returns an empty dictionary for a success, and one with "errorCode" for a failure.
    static Dictionary* parseResponseData(const std::string& body);

private:
    void getHeadImgBack(Object* path);
    void onHttpRequestCompleted(HFHttpClient* client, HFHttpResponse* response);
    void onLoadHeadCmd(const Dictionary* result);
    void onLoadHeadImgFail();

    int m_flag = 0;
};

}

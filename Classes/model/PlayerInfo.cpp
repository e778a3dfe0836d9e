#include "Classes/model/PlayerInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/model/AllianceInfo.h"

namespace game {

bool PlayerInfo::isInAlliance() const { return text::toLong(m_allianceId) > 0; }

double PlayerInfo::getTotalPower() const {
    return std::max(0.0, buildingPower + sciencePower + armyPower + fortPower + questPower + playerPower + heroPower);
}

std::string PlayerInfo::getPic() const { return (pic.empty() || pic == "0" ? "g044" : pic) + ".png"; }
std::string PlayerInfo::getRoundPic() const { return (pic.empty() || pic == "0" ? "g044" : pic) + "Round.png"; }
std::string PlayerInfo::getBodyPic() const { return (pic.empty() || pic == "0" ? "g044" : pic) + "_middle.png"; }

std::string PlayerInfo::getCustomPicUrl() const { return CCCommonUtils::getCustomPicUrl(uid, picVer); }
bool PlayerInfo::isUseCustomPic() const { return CCCommonUtils::isUseCustomPic(picVer); }

}

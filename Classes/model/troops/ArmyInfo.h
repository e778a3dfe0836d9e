#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A kind of soldier or trap: what one of it costs and can do, and how many the player has.
class ArmyInfo : public Object {
public:
    ArmyInfo() = default;
    /// From a row of the table or from the server.
    explicit ArmyInfo(Dictionary* data);
    /// Takes every present key.
    void setArmyInfo(Dictionary* data);
    /// A batch in training and when it ends.
    void setFinishiTime(Dictionary* data);

    std::string getName() const;
    std::string getCharacter() const;
    std::string getDesc() const;
    std::string getIcon() const;
    std::string getBodyIcon() const { return "ico" + armyId + ".png"; }
    std::string getHeadIcon() const { return "ico" + armyId + "_small.png"; }

    std::string armyId;
    int idTail = 0;  // the id's last two digits
    int level = 0;
    int wood = 0, food = 0, silver = 0, iron = 0, stone = 0, time = 0;  // for one
    int healSilver = 0, healRes = 0;                                    // per cent of what training costs
    int healTime = 0;                                                   // thousandths of the training time
    float upkeep = 0, power = 1;
    int range = 0, defen = 0, move = 0, attack = 0, defence = 0, pve = 0, load = 0, speed = 0, health = 0;
    int free = 0, march = 0, train = 0;
    int finishTime = 0;   // of the running batch; 0 for none
    bool isArmy = false;  // a soldier, not a trap
    int unlockOrder = 0;

private:
    void takeCommon(Dictionary* data);
};

}

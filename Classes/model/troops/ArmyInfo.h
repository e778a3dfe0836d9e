#pragma once

#include <string>
#include <vector>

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
    /// Moves the batch's end; 0 ends it now. Unless silent, its units become free and the player is told.
    void setEndTime(double time, bool silent = false);
    /// Tells the player that a batch is ready.
    void showFinishedHint(const std::string& picture) const;

    std::string getRealItemId() const { return std::to_string(text::toInt(armyId)); }
    /// 1 to 8 for soldiers, above 100 for traps.
    int getArm() const;
    std::string getName() const;
    std::string getCharacter() const;
    std::string getDesc() const;
    /// The character, if it has one, above the description.
    std::string getFullDesc() const;
    std::string getIcon() const;
    std::string getBodyIcon() const { return "ico" + getRealItemId() + ".png"; }
    std::string getHeadIcon() const { return "ico" + getRealItemId() + "_small.png"; }
    /// "" for a feature that the kind has not.
    std::string getAttrIcon(int feature) const;
    /// Appends the text ids of a feature's title and text; both are "" for a feature that the kind has not.
    void getAttrDesc(int feature, std::vector<std::string>& ids) const;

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

#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A type of soldier or trap: its costs, its attributes, and the number that the player has.
class ArmyInfo : public Object {
public:
    ArmyInfo() = default;
    /// Creates a type from `data`, which is a row of the configuration table or comes from the server.
    explicit ArmyInfo(Dictionary* data);
    /// Updates the fields whose keys `data` contains.
    void setArmyInfo(Dictionary* data);
    /// Reads the batch in training and its end time.
    void setFinishiTime(Dictionary* data);
    /// Sets the end time of the batch; 0 ends it now. Unless `silent`, a batch that ends adds its units to `free` and shows a hint. The
    /// game always passes 0 and true.
    void setEndTime(double time, bool silent = false);
    /// Shows a hint that a batch is ready.
    void showFinishedHint(const std::string& picture) const;

    std::string getRealItemId() const { return std::to_string(text::toInt(armyId)); }
    /// Returns the arm of this type, such as cavalry: at most 100 for soldiers, more for traps.
    int getArm() const;
    std::string getName() const;
    std::string getCharacter() const;
    std::string getDesc() const;
    /// Returns the text of `getCharacter`, if there is one, followed by the description.
    std::string getFullDesc() const;
    std::string getIcon() const;
    std::string getBodyIcon() const { return "ico" + getRealItemId() + ".png"; }
    std::string getHeadIcon() const { return "ico" + getRealItemId() + "_small.png"; }
    /// Returns the icon of one of this type's special features, by its index from 0; "" if there is none.
    std::string getAttrIcon(int feature) const;
    /// Appends two text ids to `ids`: those of the feature's title and description. Both are "" if there is no such feature.
    void getAttrDesc(int feature, std::vector<std::string>& ids) const;

    std::string armyId;
    int idTail = 0;  // the last two digits of the id
    int level = 0;
    int wood = 0, food = 0, silver = 0, iron = 0, stone = 0, time = 0;  // for one unit
    int healSilver = 0, healRes = 0;                                    // healing costs, as a percentage of the training costs
    int healTime = 0;                                                   // healing time, in thousandths of the training time
    float upkeep = 0, power = 1;
    int range = 0, defen = 0, move = 0, attack = 0, defence = 0, pve = 0, load = 0, speed = 0, health = 0;
    int free = 0, march = 0, train = 0;
    int finishTime = 0;   // when the current batch is ready; 0 if there is none
    bool isArmy = false;  // true for soldiers, false for traps
    int unlockOrder = 0;

private:
    void takeCommon(Dictionary* data);
};

}

#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// An office of the kingdom and its holder.
class OfficeInfo : public Object {
public:
    static constexpr int king = 1800, firstOfficer = 216001, lastOfficer = 216008;

    /// Whether `office` is the id of the king's office. `PlayerInfo::officer` contains such ids.
    static bool isKings(const std::string& office) { return office == std::to_string(king); }

    static OfficeInfo* create();
    bool init();
    /// Reads a row of the table "office".
    void parse(const Dictionary* row);
    /// Reads the holder from an entry of the server's list of officers.
    void takeHolder(const Dictionary* holder);
    void vacate();
    bool isHeld() const;
    std::string getPlayerIcon() const;

    int id = 0;
    std::string officeName, coolDown, icon;
    std::vector<std::string> welfareTexts, welfareValues;
    std::string uid, name, pic, allianceName, kingdomName, abbr;
    int picVer = 0;
    bool chNameFlag = false, chBannerFlag = false;
    double time = 0;
    bool isServant = false;
};

/// All offices in the order of the table "office": the king, eight officers and eight servants.
class Court {
public:
    static constexpr int seats = 8;

    Court();
    /// Sets the holders of all offices. Offices that are not in the list become vacant.
    void takeHolders(const Array* holders);

    // The following functions return one office; null if the table has no such office.
    OfficeInfo* find(int id) const;
    OfficeInfo* officer(int seat) const;
    OfficeInfo* servant(int seat) const;

private:
    OfficeInfo* row(std::size_t index) const;

    std::vector<Ref<OfficeInfo>> m_offices;
};

}

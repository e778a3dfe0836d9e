/*
 * Keeps the kingdom's offices and lays their current holders over them. Court creates the objects
 * once, in its constructor, and takeHolders only changes their contents, so pointers from find,
 * officer and servant stay valid as long as the Court exists. The server's entries are matched by
 * office id, whereas seats are found by their position in the table.
 */
#include "Classes/model/kingdom/OfficeInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/CCRapidXMLParser.h"

namespace game {

OfficeInfo* OfficeInfo::create() { return initialised(new OfficeInfo); }

bool OfficeInfo::init() { return true; }

void OfficeInfo::parse(const Dictionary* row) {
    if (!row) return;
    id = row->intForKey("id");
    officeName = lang(row->stringForKey("office_name"));
    take(row, "office_cd", coolDown);
    take(row, "picVer", picVer);
    icon = row->stringForKey("office_icon");
    welfareTexts.clear();
    welfareValues.clear();
    // All three lines are stored even if they are empty, so that equal indices in both lists
    // belong together.
    for (const std::string line : {"1", "2", "3"}) {
        welfareTexts.push_back(row->stringForKey("welfare_show" + line));
        welfareValues.push_back(row->stringForKey("welfare_num" + line));
    }
    // Ids above 216008 are servants. The king's id, 1800, lies below and does not count as one.
    isServant = id > lastOfficer;
}

void OfficeInfo::takeHolder(const Dictionary* holder) {
    uid = holder->stringForKey("uid");
    name = holder->stringForKey("name");
    pic = holder->stringForKey("pic");
    allianceName = holder->stringForKey("alliancename");
    abbr = holder->stringForKey("abbr");
    picVer = holder->intForKey("picVer");
    chNameFlag = holder->boolForKey("chNameFlag");
    chBannerFlag = holder->boolForKey("chBannerFlag");
    time = holder->doubleForKey("time");
}

// Clearing uid is what makes isHeld false. Fields such as allianceName and time keep the former
// holder's values, so test isHeld before using them.
void OfficeInfo::vacate() { uid = name = pic = ""; }

bool OfficeInfo::isHeld() const { return !uid.empty(); }

std::string OfficeInfo::getPlayerIcon() const { return pic + ".png"; }

Court::Court() {
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("office");
    for (const std::string& id : rows->keys()) {
        m_offices.emplace_back(OfficeInfo::create());
        m_offices.back()->parse(rows->dictForKey(id));
    }
}

void Court::takeHolders(const Array* holders) {
    for (const auto& office : m_offices) office->vacate();
    for (unsigned i = 0; holders && i < holders->count(); ++i) {
        const Dictionary* holder = holders->dictAt(i);
        // An entry whose position matches no office is skipped.
        if (OfficeInfo* office = holder ? find(holder->intForKey("positionId")) : nullptr) office->takeHolder(holder);
    }
}

OfficeInfo* Court::find(int id) const {
    for (const auto& office : m_offices)
        if (office->id == id) return office.get();
    return nullptr;
}

// Row 0 is the king, so seat 0 is row 1. The seat must be 0 to 7, since 8 would reach the first
// servant.
OfficeInfo* Court::officer(int seat) const { return row(1 + seat); }

// Servants follow the king and the eight officers: seat 0 is row 9 and seat 7 is row 16.
OfficeInfo* Court::servant(int seat) const { return row(1 + seats + seat); }

OfficeInfo* Court::row(std::size_t index) const { return index < m_offices.size() ? m_offices[index].get() : nullptr; }

}

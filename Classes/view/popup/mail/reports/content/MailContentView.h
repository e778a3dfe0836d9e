#pragma once

#include <functional>

#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// Shows a report of any kind under its title block, and turns to the mails beside it.
class MailContentView : public PopupBaseView, public LayoutOwner, public TouchDelegate {
public:
    /// The `battleType` of a fight for a city.
    static constexpr int cityBattle = 2;

    static MailContentView* create(MailInfo* mail) { return initialised(new MailContentView, mail); }
    bool init(MailInfo* mail);
    /// Calls `open` with the mail once its contents are here; fetches them first if necessary. Does nothing if the player has gone
    /// elsewhere by then.
    static void whenFetched(MailInfo* mail, const std::function<void(MailInfo*)>& open);
    void onEnter() override;
    void onExit() override;
    /// Once off, it stays off.
    void setIfCanTurnPage(bool canTurn);
    MailInfo* getMailInfo() const { return m_mailInfo; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

    // Facts that all mail views decide alike

    static bool getIfAttackFromFightMail(const MailInfo* mail) { return mail->ifAttack; }
    static bool getIfWinFromFightMail(const MailInfo* mail) { return mail->ifWin; }
    static int getArmyCountFromFightMail(const MailInfo* mail);
    /// The attackers were less than a tenth of the defenders.
    static bool wasOutnumbered(const MailInfo* mail);
    /// The text id of a battle's outcome.
    static const char* outcomeOf(const MailInfo* mail);
    /// Whether the player led his side. In a battle he may have helped an ally, or an ally may have shared it.
    static bool isOwnBattle(const MailInfo* mail);
    /// Who fought whom.
    static std::string battleTitle(const MailInfo* mail, const std::string& opponent);
    static std::string getMailTitleByMailInfo(const MailInfo* mail);
    static std::string getMailPicNameByMailInfo(const MailInfo* mail);
    static std::string getPlayerNameFromDetectDict(const Dictionary* user);
    static bool getDetectResultFromDetectDict(const Dictionary* report) { return report && report->intForKey("result") == 1; }
    /// The "user" of a report of scouting or of being scouted; null without one.
    static Dictionary* scoutedUserOf(const MailInfo* mail);
    /// Null for an empty group and for other mails.
    template <class Entry>
    static Entry* firstEntryOf(const MailInfo* mail) {
        const auto* group = dynamic_cast<const MailGroupInfo*>(mail);
        return group ? group->entries()->at<Entry>(0) : nullptr;
    }
    static bool isWon(const MailMonsterInfo& fight);

private:
    void bindLayout(LayoutBinder& layout) override;
    void initScrollView();
    /// Fills title, status line and list.
    void showReport();
    /// Shows the report anew if its group has got more entries.
    void followEntries();
    /// The number of entries and the newest one's time; zeros for a report that is no group.
    std::pair<int, int> entriesNow() const;
    /// Null for a report without a status line.
    Node* createStatusLine() const;

    void initBody();
    void initSystemReport();
    void initSystemMessage(const Dictionary* notice);
    void initThroneKingData(const Dictionary* notice);
    void initMonsterReport();
    void initDeliveries();
    /// Under which the older entries of a grouped report stand. The newest has the page's title.
    void addEntryTitle(const MailEntryInfo& entry, const std::string& name);
    void initOccupyReport();
    void initOccupyArmy();
    void initResourceReport();
    void initFightReport();
    void initDetectReport();
    void initDetectedReport();
    void initLabelWords(const std::string& words, Color3 color = WHITE);
    void addCell(Node* cell, float gap = 0);

    void showNeighbours();
    void onMailsChanged(Object*);
    void turnPage(bool previous);
    void onPrevMailClick(Object*, ControlEvent) { turnPage(true); }
    void onNextMailClick(Object*, ControlEvent) { turnPage(false); }
    void onAddSaveClick(Object* sender, ControlEvent event);
    void onDeleteClick(Object* sender, ControlEvent event);
    void deleteMail(Object*);
    void confirmDeleteMail();
    bool isRewardTaken() const;
    bool isOnTop() const;

    Ref<MailInfo> m_mailInfo;
    float m_totalHeight = 0;
    std::pair<int, int> m_shownEntries;
    bool m_canTurnPage = true;
    const Ref<Node> m_contentNode = Node::create();
    CCSafeObject<Node> m_buildBG, m_titleNode, m_labelNode, m_infoList, m_downNode;
    CCSafeObject<ScrollView> m_list;
    CCSafeObject<Button> m_prevButton, m_nextButton;
    CCSafeObject<Sprite> m_prevArrSpr, m_nextArrSpr;
};

}

#pragma once

#include <functional>

#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// Page that shows a report: its title block, and below it the contents for its type. Buttons lead to the previous and the next mail.
class MailContentView : public LayoutPopup, public TouchDelegate {
public:
    /// Value of `battleType` in the report of a fight for a city.
    static constexpr int cityBattle = 2;

    static MailContentView* create(MailInfo* mail) { return initialised(new MailContentView, mail); }
    bool init(MailInfo* mail);
    /// Calls `open` with the mail, after fetching its contents if necessary. Does not call it if they cannot be fetched, or if the player
    /// has left the page by then.
    static void whenFetched(MailInfo* mail, const std::function<void(MailInfo*)>& open);
    void onEnter() override;
    void onExit() override;
    /// Turns off the buttons for the previous and the next mail if `canTurn` is false. They cannot be turned on again.
    void setIfCanTurnPage(bool canTurn);
    MailInfo* getMailInfo() const { return m_mailInfo; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

    // Functions shared by all pages that show mails

    static bool getIfAttackFromFightMail(const MailInfo* mail) { return mail->ifAttack; }
    static bool getIfWinFromFightMail(const MailInfo* mail) { return mail->ifWin; }
    static int getArmyCountFromFightMail(const MailInfo* mail);
    /// Whether there were fewer than a tenth as many attackers as defenders.
    static bool wasOutnumbered(const MailInfo* mail);
    /// Returns the text id for the result of a battle.
    static const char* outcomeOf(const MailInfo* mail);
    /// Whether the player led one of the sides. If not, the player helped an ally, or an ally shared the report.
    static bool isOwnBattle(const MailInfo* mail);
    /// Returns a title that names both opponents.
    static std::string battleTitle(const MailInfo* mail, const std::string& opponent);
    static std::string getMailTitleByMailInfo(const MailInfo* mail);
    static std::string getMailPicNameByMailInfo(const MailInfo* mail);
    static std::string getPlayerNameFromDetectDict(const Dictionary* user);
    static bool getDetectResultFromDetectDict(const Dictionary* report) { return report && report->intForKey("result") == 1; }
    /// Returns the entry "user" of a report about scouting or being scouted. Returns null if there is none.
    static Dictionary* scoutedUserOf(const MailInfo* mail);
    /// Returns the newest entry of a grouped report. Null for an empty group and for other mails.
    template <class Entry>
    static Entry* firstEntryOf(const MailInfo* mail) {
        const auto* group = dynamic_cast<const MailGroupInfo*>(mail);
        return group ? group->entries()->at<Entry>(0) : nullptr;
    }
    static bool isWon(const MailMonsterInfo& fight);

private:
    void bindLayout(LayoutBinder& layout) override;
    void initScrollView();
    /// Shows the report by filling the title, the status line and the list.
    void showReport();
    /// Shows the report again if the entries of its group have changed.
    void followEntries();
    /// Returns the number of entries and the newest one's time; zeros if there are none.
    std::pair<int, int> entriesNow() const;
    /// Creates the line below the title that shows the report's status. Returns null if the report has no such line.
    Node* createStatusLine() const;

    void initBody();
    void initSystemReport();
    void initSystemMessage(const Dictionary* notice);
    void initThroneKingData(const Dictionary* notice);
    void initMonsterReport();
    void initDeliveries();
    /// Adds a heading above an entry of a grouped report. Adds none for the newest entry, because the page's title block is its heading.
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

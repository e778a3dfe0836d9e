#pragma once

#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "Classes/model/drafts.h"
#include "Classes/model/mail/MailDialogInfo.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class InputFieldMultiLine;
class PullToLoad;

/// Page for a conversation: the messages, the newest at the bottom, and the input field below. Pulling at the top loads older messages.
class MailDialogView : public LayoutPopup, public TableViewDataSource {
public:
    static MailDialogView* create(MailInfo* conversation) { return initialised(new MailDialogView, conversation); }
    bool init(MailInfo* conversation);
    void onEnter() override;
    void onExit() override;

    void refresh(Object* = nullptr);
    /// Sends a message. The text stays in the input field until the server has sent the message back.
    void sendMessage(const std::string& text);
    static std::string getModLangeage(const std::string& code);
    TableView* getTableView() const { return m_tableView; }
    InputFieldMultiLine* getInputField() const { return m_input; }

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rows.size()); }
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void addInputField();
    void addList();
    std::string title() const;
    int countHeld() const;
    void setData();
    void takeFirstTranslation(MailDialogInfo& message);
    void showMoreHeld(float seconds);
    void sendReloadMoreMail();
    /// Updates the first row if it stands for older messages.
    void showPull(bool isLoading);
    void refreshAddList(Object* count);
    void refreshByFirstTalk(Object* conversation);
    void followSentMessage(Object*);
    bool send(const std::string& text, const Outcome& outcome) const;
    void restoreDraft(const drafts::Unanswered& sent);
    std::string draft() const;
    void keepDraft(Object* = nullptr);
    void showDraft(Object* = nullptr);
    void clearSentText();
    void followArrivedText(Object* page);
    std::string typedAfter(const std::string& sent) const;
    void takeOutOfField(const std::string& sent);
    void readDialogContent();
    void forgetIfUnused() const;
    void onPostBtnClick(Object* sender, ControlEvent event);
    void onAddSaveClick(Object* sender, ControlEvent event);

    /// Measuring texts is slow, so a long conversation gets this many more rows per frame, beginning with the newest.
    static constexpr int rowsAtOnce = 20;

    Ref<MailInfo> m_conversation;
    /// The listed messages. If the first one is null, it stands for older messages on the server.
    std::vector<Ref<MailDialogInfo>> m_rows;
    int m_mostRows = rowsAtOnce;
    std::unordered_map<std::string, float> m_textHeights;
    std::set<const MailDialogInfo*> m_seenTranslated;
    std::string m_sentText;
    Ref<Object> m_newestBeforeSending;
    /// The number of sent messages without a reply. `m_isSending` becomes false after a minute, so that the player can try again.
    int m_openRequests = 0;
    bool m_isSending = false, m_isLoadingOlder = false;
    CCSafeObject<Label> m_measure;
    CCSafeObject<TableView> m_tableView;
    CCSafeObject<PullToLoad> m_pull;
    CCSafeObject<InputFieldMultiLine> m_input;
    CCSafeObject<Node> m_saveNode, m_infoList, m_editNode, m_downNode;
    CCSafeObject<Button> m_sendBtn, m_addSaveBtn, m_unSaveBtn;
};

}

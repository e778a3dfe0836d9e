/*
 * Declares a page that is at once the popup, the data source of its table and the listener for
 * text from the shell's input. It stores the alliance's id and the time since the last post, but
 * not the posts themselves, which are in the shared chat model.
 */
#pragma once

#include <string>

#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class InputFieldMultiLine;

/// Page with an alliance's message board. Unused in the game: players use the board in `ChatView`.
class AllianceCommentView : public LayoutPopup, public TableViewDataSource, public ChatServiceMessageListener {
public:
    static AllianceCommentView* create(const std::string& allianceId);
    bool init(const std::string& allianceId);
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    // Text from the shell's input follows the same rules as text from the page's own field.
    void sendMessage(const std::string& text) override { publish(text); }

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void addInput();
    void showShellInput(float = 0);
    void countSecond(float) { ++m_secondsSincePost; }

    void onPostBtnClick(Object* sender, ControlEvent event);
    // Returns whether the request was sent, not whether the server accepted the post.
    bool publish(const std::string& text);
    std::string draft() const;
    void keepDraft(Object* = nullptr);
    void showDraft(Object* = nullptr);
    void onRead(Object* rows);
    void refresh(Object* = nullptr);
    void onInputLength(Object* length);
    void onPopupClosed(Object*);

    std::string m_allianceId;
    // Starts at 10 rather than 0, so that with an interval of up to 10 seconds the first post
    // needn't wait.
    int m_secondsSincePost = 10;
    CCSafeObject<TableView> m_table;
    CCSafeObject<InputFieldMultiLine> m_input;

    // Nodes from the layout
    CCSafeObject<Node> m_infoList, m_editNode, m_editBGNode;
    CCSafeObject<Button> m_sendBtn;
    CCSafeObject<CCLabelZD> m_inputNum;
};

}

/*
 * Declares the questionnaire and its rows. The view is the delegate of its own edit boxes, while
 * each row keeps its question's index and answer and follows the messages from the view and the
 * editor.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;

/// The testers' questionnaire. Unused in the game.
class TestFeedBackView : public LayoutPopup, public EditBoxDelegate {
public:
    static TestFeedBackView* create();
    bool init() override;
    void onEnter() override;

    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxEditingDidEnd(EditBox* box) override;
    void editBoxReturn(EditBox* box) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void fillIn(Object* = nullptr);
    EditBox* addBox(Node* holder, const std::string& placeholder);
    void allowRows(float);
    void onOkClick(Object* sender, ControlEvent event);

    // Null until fillIn has run; also tells the server field from the name field.
    CCSafeObject<EditBox> m_serverBox;
    CCSafeObject<Node> m_viewNode, m_listNode, m_bottomNode, m_serverNode, m_rawNode;
    CCSafeObject<CCLabelZD> m_serverLabel, m_rawLabel, m_infoTTF;
    CCSafeObject<Button> m_okBtn;
};

/// Row with a question and a mark if it has been answered. A tap opens the editor.
class TestFeedBackCell : public TableViewCell, public LayoutOwner {
public:
    static TestFeedBackCell* create(const Dictionary* question);
    bool init(const Dictionary* question);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showAnswer(const std::string& answer);
    void edit();
    void onEditable(Object* flag);
    void onAnswer(Object* change);
    void onEditorClosed(Object* index);

    // Compared with the index in the editor's messages, so it should differ from row to row and
    // not be -1, for which the editor posts no answer.
    int m_index = 0;
    std::string m_answer;
    // False while one of the view's fields is being edited and for half a second afterwards.
    bool m_isEditable = true;
    CCSafeObject<Node> m_touchNode;
    CCSafeObject<NineSlice> m_sprBG;
    CCSafeObject<CCLabelZDTTF> m_infoTTF1, m_infoTTF2;
};

}

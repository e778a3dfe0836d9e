/*
 * Declares the page and its rows. The page owns the question dictionaries and builds rows from
 * them; a row copies what it needs into its labels during init and keeps no reference to the
 * dictionary. Handlers for notifications take an Object, and three of them have a default argument
 * because the page also calls them directly.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class InputFieldMultiLine;
class RowList;

/// Page for questions to the game masters, with two tabs: writing a question, and the earlier questions with their answers.
class QuestionReview : public LayoutPopup {
public:
    static QuestionReview* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onCountryClick(Object* sender, ControlEvent event);
    void onUnionClick(Object* sender, ControlEvent event);
    void onPostBtnClick(Object* sender, ControlEvent event);
    void onEditTextEvent(Object* = nullptr);
    void keepDraft(Object* = nullptr);
    void showDraft(Object* = nullptr);
    void emptyFields();

    void getServerData(Object* questions);
    void getSendCallBack(Object*);
    void onSendFailed();
    void getReadCallBack(Object* question);

    // Call it after changing m_questions or m_showsList: the visible tab, the rows and the badge
    // are updated here.
    void refreshPage();
    void initQuestionPage();
    int getNewNotifyNum() const;
    void clearNorify();

    std::vector<Ref<Dictionary>> m_questions;  // the player's questions, newest first
    // m_showsList is the requested tab, which may differ from the visible one while the list is
    // being fetched. m_isAsking blocks the send button during a request.
    bool m_showsList = false, m_isAsking = false;
    CCSafeObject<InputFieldMultiLine> m_titleInput, m_textInput;
    // Null until the list tab is first drawn.
    CCSafeObject<RowList> m_list;
    CCSafeObject<Node> m_questionNode, m_titleEnterNode, m_desEnterNode, m_infoList, m_newNode;
    CCSafeObject<Button> m_countryBtn, m_unionBtn, m_sendBtn;
    CCSafeObject<CCLabelZD> m_titleLabel, m_titleWarnLabel, m_desLabel, m_desWarnLabel, m_newQuesNum;
};

/// One question with its answer. The height depends on the two texts.
class QuestionReviewCell : public Node, public LayoutOwner {
public:
    static QuestionReviewCell* create(const Dictionary* question);
    // The question must be complete when it is passed, as later changes to it do not reach the
    // row.
    bool init(const Dictionary* question);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_topNode, m_newNode, m_answerNode, m_BG9Spr, m_questionBG9Spr, m_answerBG9Spr;
    CCSafeObject<CCLabelZD> m_timeLabel, m_answerTitleLabel;
    CCSafeObject<CCLabelZDTTF> m_titleLabel, m_questionLabel, m_answerLabel;
};

}

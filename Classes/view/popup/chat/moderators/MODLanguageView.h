#pragma once

#include "Classes/view/popup/chat/moderators/ModeratorPage.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;

enum LanguageString { LanguageFlag = 0, LanguageName = 1 };
/// "" for an unknown language or kind.
std::string getStringByType(const std::string& code, int kind);
std::string chosenModeratorLanguage();
/// In place of the one that the node holds.
void showLanguageFlag(Node* holder, const std::string& code, float scale);

/// The languages that moderators speak, as the server lists them.
class MODLanguageView2 : public ModeratorPage {
public:
    static MODLanguageView2* create(const Array* languages);
    bool init(const Array* languages);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_container;
    CCSafeObject<CCLabelZD> m_subTitle;
};

/// The same choice as a dialog, among the languages that are not translated.
class MODLanguageView : public PopupBaseView, public LayoutOwner {
public:
    static MODLanguageView* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_listNode, m_totalNode, m_listBG;
    CCSafeObject<CCLabelZD> m_translationTitle;
};

/// A language's flag and name. A tap chooses it and goes back.
class MODLanguageViewCell : public Node, public LayoutOwner {
public:
    static MODLanguageViewCell* create(const std::string& code);
    bool init(const std::string& code);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode, m_iconBG;
    CCSafeObject<CCLabelZDTTF> m_name;
};

}

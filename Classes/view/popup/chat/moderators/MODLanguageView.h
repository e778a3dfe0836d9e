#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/chat/moderators/ModeratorPage.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;

enum LanguageString { LanguageFlag = 0, LanguageName = 1 };
/// Returns the flag or the name of a language, depending on `kind`. Returns "" if the language or `kind` is unknown.
std::string getStringByType(const std::string& code, int kind);
std::string chosenModeratorLanguage();
/// Shows the language's flag in `holder`, in place of the previous flag.
void showLanguageFlag(Node* holder, const std::string& code, float scale);

/// Page for choosing one of the moderators' languages. Unused in the game.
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

/// Like `MODLanguageView2`, but a dialog. Unused in the game.
class MODLanguageView : public LayoutPopup {
public:
    static MODLanguageView* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_listNode, m_totalNode, m_listBG;
    CCSafeObject<CCLabelZD> m_translationTitle;
};

/// A language's flag and name. A tap chooses the language and closes the page.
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

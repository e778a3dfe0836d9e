#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

// Cells for scouting reports on `DetectMailPopUpView`. The game opens `MailContentView` instead.

/// The scouted target, below a banner.
class DetectPlayerInfoCell : public ReportCell {
public:
    /// If `user` is null, the cell shows that the scouts were turned away.
    static DetectPlayerInfoCell* create(Dictionary* user, int pointType) { return initialised(new DetectPlayerInfoCell, user, pointType); }
    bool init(Dictionary* user, int pointType);
    /// Handles a tap. A tap on the coordinates opens the map at their tile.
    void cellTouch(Touch* touch);

private:
    void bindLayout(LayoutBinder& layout) override;
    void showTarget();

    Ref<Dictionary> m_user;
    CCSafeObject<Node> m_playHeadNode, m_failNode, m_palyInfoNode, m_posBG, m_battlePicNode;
    CCSafeObject<Label> m_playName;
    CCSafeObject<CCLabelZD> m_playPoint, m_playLv, m_failText, m_playerTitle;
};

/// The player who sent the scouts. A tap on the portrait offers actions, such as writing a mail.
class DetectedByPlayerCell : public ReportCell {
public:
    static DetectedByPlayerCell* create(MailInfo* mail) { return initialised(new DetectedByPlayerCell, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    void openPlayer();

    Ref<MailInfo> m_mail;
    CCSafeObject<Node> m_playHeadNode, m_headBG, m_battlePicNode;
    CCSafeObject<Label> m_tipText;
};

/// A player who reinforces the scouted target, with the player's armies if they are known. The origin is the upper left corner.
class AllianceHelpCell : public Node {
public:
    static AllianceHelpCell* create(const Dictionary* player, const Array* armies);
    int getH() const { return m_height; }

private:
    void addPlayer(const Dictionary* player);
    void addArmies(const Array* armies);

    int m_height = 0;
};

/// An icon above a text. With an `abilityId`, which no caller passes, the icon opens the list of skills.
class MailItemCell : public ReportCell {
public:
    static MailItemCell* create(const std::string& text, const std::string& picture, const std::string& abilityId) {
        return initialised(new MailItemCell, text, picture, abilityId);
    }
    bool init(const std::string& text, const std::string& picture, const std::string& abilityId);

private:
    void bindLayout(LayoutBinder& layout) override;
    void clickAbilityHandle(Object* sender, ControlEvent event);

    std::string m_abilityId;
    CCSafeObject<Button> m_btn;
    CCSafeObject<CCLabelZD> m_nameTxt;
    CCSafeObject<Node> m_icon;
};

/// A general that the scouts have seen. Unused in the game.
class DetectGeneralInfoCell : public ReportCell {
public:
    static DetectGeneralInfoCell* create(const Dictionary* general) { return initialised(new DetectGeneralInfoCell, general); }
    bool init(const Dictionary* general);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_headContainer, m_armyIconContainer;
    CCSafeObject<CCLabelZD> m_levelText, m_nameText, m_numText;
};

/// A research of the scouted player. Unused in the game.
class DetectSiceneInfoCell : public ReportCell {
public:
    static DetectSiceneInfoCell* create(const Dictionary* science) { return initialised(new DetectSiceneInfoCell, science); }
    bool init(const Dictionary* science);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_iconContainer;
    CCSafeObject<CCLabelZD> m_nameText;
};

}

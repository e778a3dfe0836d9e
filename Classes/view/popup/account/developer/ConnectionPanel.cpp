#include "Classes/view/popup/account/developer/ConnectionPanel.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/popup/account/developer/editBox.h"

namespace game {

namespace {
const ViewEntry<ConnectionPanel> s_entry("ConnectionPanel", [] { return ConnectionPanel::create([] {}); });

constexpr Size boxSize{420, 44}, buttonSize{272, 75};
constexpr int shortText = 20, anyLength = 0;
constexpr float buttonY = -340;

std::string storedOr(const char* key, const std::string& otherwise) {
    const std::string value = defaults()->getStringForKey(key);
    return value.empty() ? otherwise : value;
}
}

ConnectionPanel::Connection ConnectionPanel::stored() {
    return {storedOr("game_uid", Settings::get("developerUid")), storedOr("account_ip", Settings::get("developerHost")),
            storedOr("account_port", "400"), storedOr("user_udp_ip", Settings::get("developerLogHost")), storedOr("user_udp_port", "6666")};
}

ConnectionPanel* ConnectionPanel::create(std::function<void()> logIn) { return initialised(new ConnectionPanel, std::move(logIn)); }

bool ConnectionPanel::init(std::function<void()> logIn) {
    if (!Node::init()) return false;
    m_logIn = std::move(logIn);
    setContentSize(windowSize());
    const Connection last = stored();
    m_uidEdit = addBox(last.uid, 50, shortText);
    m_ipEdit = addBox(last.host, -50, shortText);
    m_portEdit = addBox(last.port, -150, shortText);
    m_udpIpEdit = addBox(last.logHost, -200, anyLength);
    m_udpPortEdit = addBox(last.logPort, -250, anyLength);
    addButton();
    return true;
}

EditBox* ConnectionPanel::addBox(const std::string& text, float y, int maxLength) {
    EditBox* box = createEditBox(boxSize, "mission_biaoti_bg.png", maxLength, WHITE);
    box->setText(text);
    box->setPosition(getContentSize().width / 2, getContentSize().height / 2 + y);
    addChild(box);
    return box;
}

void ConnectionPanel::addButton() {
    Button* button = Button::create(CCLoadSprite::createScale9Sprite("button_big_free_01.png"));
    button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("button_big_free_03.png"), ControlStateDisabled);
    button->setPreferredSize(buttonSize);
    CCCommonUtils::setButtonTitle(button, lang(texts::logIn));
    CCCommonUtils::setButtonTitleColor(button, Color3(181, 162, 119));
    button->setPosition(getContentSize().width / 2, getContentSize().height / 2 + buttonY);
    button->addTarget(this, &ConnectionPanel::onLoginClick, ControlEventTouchUpInside);
    addChild(button);
}

ConnectionPanel::Connection ConnectionPanel::typed() const {
    return {m_uidEdit->getText(), m_ipEdit->getText(), m_portEdit->getText(), m_udpIpEdit->getText(), m_udpPortEdit->getText()};
}

}

/*
 * Keeps one whole number in step with a slider and an optional text field. Input from either ends
 * in choose, which limits the number through setCount and then reports it; setRange and setCount
 * move the controls without reporting. Two flags break the loops between them: m_isPlacingThumb
 * for the slider and m_isTyping for the text.
 */
#include "Classes/view/popup/troops/CountChooser.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCSliderBar.h"
#include "Classes/Ext/NumberText.h"

namespace game {

namespace {
constexpr int longestText = 12;
constexpr float fontSize = 22, besideText = 18;
constexpr Color3 textColor{252, 247, 209};

/// Returns the number that the text's digits form; other characters are ignored.
int numberIn(const std::string& text) {
    // The 64-bit type leaves room for one more digit before the limit applies, so long input stops
    // at the largest int instead of overflowing. "1,250" gives 1250.
    std::int64_t number = 0;
    for (const char sign : text)
        if (sign >= '0' && sign <= '9') number = std::min<std::int64_t>(number * 10 + (sign - '0'), std::numeric_limits<int>::max());
    return static_cast<int>(number);
}
}

CountChooser* CountChooser::addTo(Node* sliderNode, Node* editNode, std::function<void()> changed) {
    CountChooser* chooser = initialised(new CountChooser);
    chooser->m_changed = std::move(changed);
    chooser->addSlider(sliderNode->getContentSize());
    if (editNode) chooser->addEditBox(editNode);
    sliderNode->addChild(chooser);
    return chooser;
}

void CountChooser::addSlider(Size size) {
    m_slider = CCSliderBar::createSlider(size.width);
    m_slider->setAnchorPoint(0.5f, 0.5f);
    m_slider->setPosition(size.width / 2, size.height / 2);
    m_slider->addTarget(this, &CountChooser::sliderCallBack, ControlEventValueChanged);
    addChild(m_slider);
}

void CountChooser::addEditBox(Node* editNode) {
    const Size size = editNode->getContentSize();
    m_editBox = EditBox::create(size, CCLoadSprite::createScale9Sprite("tongyong_bg03.png"));
    m_editBox->setInputMode(EditBox::InputMode::Numeric);
    m_editBox->setReturnType(EditBox::ReturnType::Done);
    m_editBox->setMaxLength(longestText);
    m_editBox->setFontSize(fontSize);
    m_editBox->setFontColor(textColor);
    m_editBox->setTextAlignment(TextAlign::Center);
    m_editBox->setDelegate(this);
    m_editBox->setAnchorPoint(0.5f, 0.5f);
    m_editBox->setPosition(size.width / 2, size.height / 2);
    editNode->addChild(m_editBox);
}

void CountChooser::setRange(int least, int most) {
    m_least = least;
    m_most = most;
    m_slider->setEnabled(most > 0);
    if (m_editBox) {
        const float width = Label::create(CC_CMDITOA(most), "", fontSize)->getContentSize().width;
        // Shrinks the font until the largest number fits: with 100 units free and a text 125 wide,
        // the size is 22 * 0.8 = 17.6.
        m_editBox->setFontSize(fontSize * std::min(1.0f, (m_editBox->getContentSize().width - besideText) / width));
    }
    // Applies the new limits to the present number.
    setCount(m_count);
}

void CountChooser::setCount(int count) {
    m_count = std::max(m_least, std::min(count, m_most));
    // Moving the thumb can trigger sliderCallBack, which would replace the exact number with a
    // rounded one and report a change the player did not make.
    m_isPlacingThumb = true;
    m_slider->setValue(m_most > 0 ? static_cast<float>(m_count) / m_most : static_cast<float>(m_count));
    m_isPlacingThumb = false;
    // Leaves the text alone during typing, when editBoxTextChanged formats it.
    if (m_editBox && !m_isTyping) m_editBox->setText(m_groups ? CC_CMDITOA(m_count) : CC_ITOA(m_count));
}

void CountChooser::choose(int count) {
    setCount(count);
    m_changed();
}

void CountChooser::sliderCallBack(Object*, ControlEvent) {
    // The slider holds a fraction: 0.125 of 200 is 25.
    if (!m_isPlacingThumb) choose(static_cast<int>(std::lround(static_cast<double>(m_slider->getValue()) * m_most)));
}

void CountChooser::editBoxEditingDidBegin(EditBox*) { m_isTyping = true; }

void CountChooser::editBoxTextChanged(EditBox* box, const std::string& text) {
    const bool hasDigits = text.find_first_of("0123456789") != std::string::npos;
    box->setText(hasDigits ? CC_CMDITOA(numberIn(text)) : "");
    // Update the number while the player types: the tap that ends typing may be on the buy button, whose price must be correct by then.
    if (m_isTyping) choose(numberIn(text));
}

void CountChooser::editBoxEditingDidEnd(EditBox* box) {
    // Cleared first, so that setCount writes the final, limited number into the field.
    m_isTyping = false;
    if (isRunning()) choose(numberIn(box->getText()));
}

}

#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ScienceItemInfo;

/// Returns the background image for the icons of a research category.
std::string categoryPicture(int categoryId);

/// One research in its tree: locked, available, running or complete. A tap opens the dialog for that state.
class ScienceNewCell : public Node, public LayoutOwner {
public:
    static ScienceNewCell* create(int typeId, float x, float y, int categoryId);
    bool init(int typeId, float x, float y, int categoryId);
    void onEnter() override;
    void onExit() override;

    /// Updates the cell. If `finished` is its type id and further levels remain, also shows a sparkle effect.
    void refreash(Object* finished);
    /// Shows a blinking frame around the cell. Unused in the game.
    void setAttention();

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    const ScienceItemInfo& science() const;
    bool isLocked() const;
    bool canStart() const;
    void showPlates(const char* background, const char* namePlate, Color3 nameColor);
    void sparkle(bool on);
    void onEnterFrame(float seconds);
    void openDialog();

    int m_typeId = 0, m_categoryId = 0, m_academyLevel = 0;
    CCSafeObject<Node> m_picNode, m_mainNode, m_particleNode, m_levelUpFlg;
    CCSafeObject<CCLabelZD> m_nameLabel, m_lvLabel;
    CCSafeObject<Sprite> m_bg, m_nameBg, m_levelBg, m_picbg;
};

}

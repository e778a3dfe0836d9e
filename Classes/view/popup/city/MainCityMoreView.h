#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class RowList;

/// Page about one resource's production. Unused in the game.
class MainCityMoreView : public LayoutPopup {
public:
    /// `kind` is a resource number in `ProductionKind`.
    static MainCityMoreView* create(int buildingId, int kind);
    bool init(int kind);
    void onEnter() override;
    void doWhenClose() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showRows(Object* = nullptr);
    std::vector<Node*> makeRows() const;

    int m_kind = 0;
    CCSafeObject<Node> m_buildBG, m_infoList;
    CCSafeObject<RowList> m_list;
};

/// Row with a building's level and output. A tap leads to the building.
class TmpBuildCell : public Node, public LayoutOwner {
public:
    static TmpBuildCell* create(int buildingId, float effectPercent);
    bool init(int buildingId, float effectPercent);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void showUpgrade(const FunBuildInfo& building);
    void showBoost();

    CCSafeObject<Node> m_iconNode;
    CCSafeObject<CCLabelZD> m_lvLabel, m_nextLvLabel, m_valueLabel, m_valueAddLabel, m_addHLabel;
};

/// Row with a name and a value.
class TmpMsgCell : public Node, public LayoutOwner {
public:
    static TmpMsgCell* create(const std::string& name, const std::string& value);
    bool init(const char* layout, const std::string& name, const std::string& value);

protected:
    void bindLayout(LayoutBinder& layout) override;

private:
    using Node::init;
    CCSafeObject<CCLabelZD> m_msg1Label, m_msg2Label;
};

/// `TmpMsgCell` with a bar for the value's share of a total.
class TmpInfoCell : public TmpMsgCell {
public:
    static TmpInfoCell* create(const std::string& name, const std::string& text, float value, float total);

private:
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<Node> m_bar;
};

/// Heading with a resource's name, picture and total output per hour.
class ResMoreInfoCell : public Node, public LayoutOwner {
public:
    static ResMoreInfoCell* create(int kind, const std::string&, int base, int extra);
    bool init(int kind, int amount);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_valueLabel, m_hLabel;
};

}

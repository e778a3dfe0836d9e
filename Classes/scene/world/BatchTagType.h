#pragma once

namespace game {

/// The kinds of items on a tile of the world map, in addition to the image of the tile itself. `WorldMapView::doAddBatchItem` draws most of
/// them, and ignores the others. The game adds only some.
enum BatchTagType : int {
    LevelTag = 0,
    FireTag = 1,
    ProtectTag = 2,
    ResourceProtectTag = 3,
    SmokeTag = 4,
    CityArrivalTag = 5,
    CityDepartureTag = 6,
    NameTag = 7,
    TitlePlateTag = 8,
    GatheredTag = 12,
    MonsterAttackTag = 13,
    MonsterDeadTag = 15,
    MonsterStandTag = 17,
    CollapseTag = 18,
    SecondCollapseTag = 19,
    ThirdCollapseTag = 20,
    RelicCollapseTag = 21,
    BattleFireTag = 22,
    MonsterNameTag = 23,
    MonsterLevelTag = 24,
    AllianceFlagTag = 25,
    ShadowTag = 26,
    BossParticleTag = 30,
    TrebuchetWaitTag = 31,
    TrebuchetAttackTag = 32,
    OfficerTitleTag = 33,
    OfficerIconTag = 34,
    OfficerParticleTag = 35,
    PlacedNameTag = 36,
    SecondPlacedNameTag = 37,
    ThirdPlacedNameTag = 38,
    PromptTag = 39,
    ThroneProtectTag = 40,
    CityBossTag = 41,
    AreaParticleTag = 42,
    TerritoryTag = 43,
    HealthFrameTag = 44,
    HealthBarTag = 45,
    GuideArrowTag = 46,
};

}

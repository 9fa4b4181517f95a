namespace Tarnwick.Records;

/// What lessons and first steps may point at. Screens call their parts by these names.
public enum ScreenPart
{
    HeroesButton,
    ShopButton,
    BattleButton,
    FightButton,
    CastleButton,
    ChestButton,
    CollectButton,
    LevelUpButton,
    StarButton,
    GearSlot,
    TeaButton,
    ConfirmButton,
    Gems,
    StallButton,
}

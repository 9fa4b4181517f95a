namespace Tarnwick.Records;

/// The parts of screens that tutorials and first steps can refer to.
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
    SkeletonCastle,
}

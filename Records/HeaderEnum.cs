namespace Tarnwick.Records;

/// The elements of the bar at the top of a screen.
public enum HeaderEnum
{
    PLAYER_PROFILE,
    BACK_BUTTON,
    HOME_BUTTON,
    SETTING_BUTTON,
    EVENT_BOOST,
    ENERGY,
    MILK,
    GOLD,
    HARD_CURRENCY,
    LEVELING_CURRENCY,
    TITLE,
    RESET_BUTTON,
    SAVE_BATTLE_PROGRESS_BUTTON,
    CASTLE_CURRENCY,
    SHOP_BUTTON,
    CASTLE_TIME,
    EVENT_GACHA_ITEM,
    EVENT_SCORE_ITEM,
    HERO_EVENT_TIME,
    AVAILABLE_UNIT,
    TEAM_NUMBER,
    CLASS_DISPLAYER,
    MAGIC_DUST,
    MINING_TRY,
    EVENT_ENERGY,
    EMPTY_1,
    EVENT_TIMER,
    EVENT_PASS,
    ICON_LIST,
}

public enum HeaderSide
{
    LEFT,
    RIGHT,
}

/// An element of the bar, and its side.
[Short(nameof(side), nameof(headerEnum))]
public sealed class HeaderParam(HeaderEnum headerEnum, HeaderSide side)
{
    public HeaderEnum headerEnum = headerEnum;
    public HeaderSide side = side;

    public HeaderParam()
        : this(HeaderEnum.PLAYER_PROFILE, HeaderSide.LEFT) { }
}

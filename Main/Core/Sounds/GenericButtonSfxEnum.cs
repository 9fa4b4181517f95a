namespace Tarnwick.Main.Core;

/// The sounds that buttons share.
public enum GenericButtonSfxEnum
{
    Action,
    Open,
    Close,
    Select,
    Open_low_volume,
    Open_softer,
    Start_fight,
    Collect,
    PopupOpening,
    None,
}

namespace Tarnwick.Main.UI;

/// The purpose of a button: green continues or pays, honey starts a battle, blue opens something, rose cancels or closes.
public enum Tone
{
    Green,
    Honey,
    Blue,
    Rose,
    Off,
}

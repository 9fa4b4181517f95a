namespace Tarnwick.Main.UI;

/// What a button is for. Green goes on or pays, honey starts a battle, blue leads somewhere, rose stops or closes.
public enum Tone
{
    Green,
    Honey,
    Blue,
    Rose,
    Off,
}

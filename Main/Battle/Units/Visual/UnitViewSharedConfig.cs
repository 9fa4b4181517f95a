using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Settings for all units: the timing of effects, and the colours of hits, used units and outlines.
public sealed class UnitViewSharedConfig
{
    static UnitViewSharedConfig? instance;

    /// Seconds between effects that appear one after the other on the same unit.
    public readonly float delayBetweenEffects = 0.5f;

    /// The colour of units that have played.
    public readonly float greyPhase = 0.5f;
    public readonly Color greyColor = Color.Black;

    public readonly float blinkTime = 0.05f;
    public readonly Color blinkColor = Color.White;

    /// In points; the screen is 900 points high.
    public readonly float outlineSize = 5;
    public readonly Color outlineColor = new(109 / 255f, 234 / 255f, 243 / 255f);

    // Names of effects, one of which is chosen at random each time.
    public readonly string[] standardImpactFxTemplate = ["hit-small", "hit-small-2"];
    public readonly string[] bigImpactFxTemplate = ["hit-big", "hit-big-2"];
    public readonly string[] healFxTemplate = ["heal-small", "heal-leaves"];

    public static UnitViewSharedConfig GetInstance() => instance ??= new();
}

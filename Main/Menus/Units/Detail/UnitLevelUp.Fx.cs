using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// Light round a hero that grows. It stays for a while after the last step.
public sealed partial class UnitLevelUp
{
    const string thing = "things/level-up";

    public float timeBeforeDisapear = 4;

    LoadedSkeleton? levelUpFrontFX,
        levelupBackFx;
    bool animIsPlaying;

    void LevelUpFx()
    {
        levelupBackFx ??= Create(unitDetail.backgroundUnitViewer, "front");
        levelUpFrontFX ??= Create(unitDetail.frontUnitViewer, "back");
        if (!animIsPlaying)
            SetAnimationOfLevelupList("start", () => SetAnimationOfLevelupList("idle"));
        animIsPlaying = true;
        Delay(EndFx, timeBeforeDisapear);
    }

    /// Behind and before the hero stands the same thing, each time with one half of it.
    static LoadedSkeleton Create(SceneObject parent, string hidden)
    {
        var light = LoadedSkeleton.Create(thing, Skin.Middle(0, 0), out var skeleton);
        parent.Add(light);
        skeleton.whenThere = figure => figure.SetSlotColor(hidden, Color.Clear);
        return skeleton;
    }

    void SetAnimationOfLevelupList(string name, Action? then = null)
    {
        levelupBackFx?.Play(name, name == "idle");
        levelUpFrontFX?.Play(name, name == "idle", then);
    }

    void EndFx()
    {
        animIsPlaying = false;
        SetAnimationOfLevelupList("end");
    }

    public void DestroyFx()
    {
        Cancel(EndFx);
        animIsPlaying = false;
        levelupBackFx?.owner.Destroy();
        levelUpFrontFX?.owner.Destroy();
        levelupBackFx = levelUpFrontFX = null;
    }

    protected override void OnEnable() => DestroyFx();
}

using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// The light around a hero during level-ups.
public sealed partial class UnitLevelUp
{
    const string thing = "things/level-up";

    const float timeBeforeDisapear = 4;

    LoadedSkeleton? levelUpFrontFX;
    LoadedSkeleton? levelupBackFx;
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

    /// The same light with a text, for other upgrades.
    public void Celebrate(string what)
    {
        LevelUpFx();
        var words = new SceneObject("Reached", RectTransform.At(0, 400, 700, 120), Skin.Words(what, 92, Skin.Honey));
        unitDetail.frontUnitViewer.Add(words);
        _ = new Sequence(this)
        {
            new Tween(this, 0, 1, 0.4f, size => words.localScale = new(size)) { ease = Ease.OutBack },
            1.6f,
            new Tween(this, 1, 0, 0.2f, size => words.localScale = new(size)),
            () => words.Destroy(),
        };
    }

    /// The same skeleton stands behind and in front of the hero, each with one half hidden.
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

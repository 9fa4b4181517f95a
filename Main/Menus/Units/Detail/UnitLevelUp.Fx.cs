/*
 * Plays a light behind and in front of the hero. LevelUpFx creates the two skeletons when needed,
 * plays start and then idle, and has EndFx play the end after four seconds. EndFx keeps the
 * skeletons for the next use, while DestroyFx removes them when the page turns or the block is
 * enabled.
 */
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
        levelupBackFx ??= Create(unitDetail.backgroundUnitViewer, isBehind: true);
        levelUpFrontFX ??= Create(unitDetail.frontUnitViewer, isBehind: false);
        // A light that is already on is not started again.
        if (!animIsPlaying)
            SetAnimationOfLevelupList("start", () => SetAnimationOfLevelupList("idle"));
        animIsPlaying = true;
        Delay(EndFx, timeBeforeDisapear);
    }

    /// The same light with a text, for other upgrades.
    public void Celebrate(string what)
    {
        LevelUpFx();
        var words = new SceneObject("Reached", RectTransform.At(0, -10, 700, 120), Skin.Words(what, 92, Skin.Honey));
        unitDetail.frontUnitViewer.Add(words);
        // The words last 0.4 + 1.6 + 0.2 = 2.2 seconds, so they are gone before the light ends.
        _ = new Sequence(this)
        {
            new Tween(this, 0, 1, 0.4f, size => words.localScale = new(size)) { ease = Ease.OutBack },
            1.6f,
            new Tween(this, 1, 0, 0.2f, size => words.localScale = new(size)),
            () => words.Destroy(),
        };
    }

    /// The same skeleton stands behind the hero, where only its light is shown, and in front, where the rest is.
    static LoadedSkeleton Create(SceneObject parent, bool isBehind)
    {
        var light = LoadedSkeleton.Create(thing, Skin.Middle(0, 0), out var skeleton);
        parent.Add(light);
        skeleton.whenThere = figure =>
        {
            // Behind the hero, the test picks each slot except back; in front, it picks only back.
            // The picked slots are made clear.
            foreach (var slot in figure.Data.slots.Where(s => s.name == "back" != isBehind))
                figure.SetSlotColor(slot.name, Color.Clear);
        };
        return skeleton;
    }

    void SetAnimationOfLevelupList(string name, Action? then = null)
    {
        levelupBackFx?.Play(name, name == "idle");
        // Only the front skeleton gets the callback, so it runs once for the pair.
        levelUpFrontFX?.Play(name, name == "idle", then);
    }

    void EndFx()
    {
        animIsPlaying = false;
        SetAnimationOfLevelupList("end");
    }

    public void DestroyFx()
    {
        // A delayed EndFx could otherwise end a light that was started after this.
        Cancel(EndFx);
        animIsPlaying = false;
        levelupBackFx?.owner.Destroy();
        levelUpFrontFX?.owner.Destroy();
        levelupBackFx = levelUpFrontFX = null;
    }

    protected override void OnEnable() => DestroyFx();
}

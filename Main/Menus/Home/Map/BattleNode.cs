using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A battle on the map. The <see cref="UiBattleNode"/> on the same object shows its state.
public sealed class BattleNode(SceneObject selection) : Component
{
    readonly MenuSound selectSound = SoundAssets.Sound("node-select");
    readonly MenuSound unlockSound = SoundAssets.Sound("node-unlock");

    /// Shown while the battle is selected.
    readonly SceneObject selection = selection;

    /// Sinks a little when the battle is selected, and comes back.
    public SceneObject? ground;

    /// Shows the battle's number.
    public Label? stageNumber;

    public BattleData? BattleData { get; private set; }

    /// The battle that was selected here. The leaves of the beanstalk also show others.
    BattleData? chosen;

    /// Shown in place of the battle's number.
    string? forcedText;

    public void SetBattleData(BattleData? battle)
    {
        BattleData = battle;
        selection.Active = battle != null && battle == chosen;
        UpdateText();
    }

    void UpdateText()
    {
        if (stageNumber != null)
            stageNumber.text = forcedText ?? BattleData?.GetNodeText() ?? "---";
    }

    public void ForceText(bool force, string text)
    {
        forcedText = force ? text : null;
        UpdateText();
    }

    public void Select(bool selected)
    {
        chosen = selected ? BattleData : null;
        if (selection.Active == selected)
            return;
        selection.Active = selected;
        if (!selected)
            return;
        _ = new Tween(this, 0.6f, 1, 0.25f, s => selection.localScale = new(s)) { ease = Ease.OutBack };
        if (ground is { } leaf)
            Tween.Shake(this, leaf, new(0, -0.08f), 1 / 0.3f, 0.3f);
    }

    public void PlaySoundSelectNode() => SoundManager.instance.PlayMenuSound(selectSound);

    public void PlayUnlockNode() => SoundManager.instance.PlayMenuSound(unlockSound);
}

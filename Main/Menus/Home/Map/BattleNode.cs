using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A place on the map where a battle waits. How it looks is told by the <see cref="UiBattleNode"/> beside it.
public sealed class BattleNode(SceneObject selection) : Component
{
    readonly MenuSound selectSound = SoundAssets.Sound("node-select");
    readonly MenuSound unlockSound = SoundAssets.Sound("node-unlock");

    /// Lies around the place while it is chosen.
    readonly SceneObject selection = selection;

    /// The battle's number, where there is one to read.
    public Label? stageNumber;

    public BattleData? BattleData { get; private set; }

    public void SetBattleData(BattleData? battle)
    {
        BattleData = battle;
        if (stageNumber != null)
            stageNumber.text = battle?.GetNodeText() ?? "---";
    }

    public void Select(bool selected)
    {
        if (selection.ActiveSelf == selected)
            return;
        selection.SetActive(selected);
        if (selected)
            new Tween(this, 0.6f, 1, 0.25f, s => selection.localScale = new(s)) { ease = Ease.OutBack };
    }

    public void PlaySoundSelectNode() => SoundManager.instance?.PlayMenuSound(selectSound);

    public void PlayUnlockNode() => SoundManager.instance?.PlayMenuSound(unlockSound);
}

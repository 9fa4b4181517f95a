/*
 * Shows one beanstalk battle as a leaf with a figure for each enemy slot. The leaf turns the
 * battle's state into three switches in Show, which hands the enemies to the character components.
 * Those load their figures asynchronously and own them until another unit is set or they are
 * destroyed. A request counter keeps late loads from replacing newer ones.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// A leaf of the beanstalk with its enemies, grey while the battle is locked.
public sealed class UIBattleNodeMagicBean(
    BattleNode battleNode,
    SceneObject levelPlate,
    List<UIBattleNodeMagicBeanCharacter> characterNodes
) : UiBattleNode(battleNode)
{
    public readonly List<UIBattleNodeMagicBeanCharacter> characterNodes = characterNodes;

    /// Shown once everybody has been beaten.
    public readonly SceneObject stageCompletedNode = new("Done");

    /// Shown until then, with the level of the enemies.
    public readonly SceneObject levelPlate = levelPlate;

    /// Beyond the previewed battles: its enemies are not shown.
    bool isOverflow;

    public void SetBattleData(BattleData? battle, bool overflow)
    {
        // Setting the same battle again does nothing, not even a new check of its state.
        if (battleNode.BattleData == battle && isOverflow == overflow)
            return;
        // Stored before CheckState, because SetStateLocked reads it.
        isOverflow = overflow;
        battleNode.SetBattleData(battle);
        CheckState(History);
    }

    public override void SetStateOnGoing() => Show(true, false, true);

    public override void SetStateUnlocked() => Show(true, false, true);

    public override void SetStateComplete() => Show(false, false, false);

    public override void SetStateLocked()
    {
        Show(!isOverflow, true, false);
        // For an overflow leaf, Show has just switched this on, since no characters are shown. A
        // locked battle is not a finished one, so it goes off again and the leaf stays bare.
        stageCompletedNode.Active = false;
    }

    public override void SetStateLockedForBeatenAnim() => SetStateLocked();

    public override void PlayUnlockAnimation() { }

    public override void PlayBeatenAnimation() { }

    void Show(bool characters, bool greyed, bool rewards)
    {
        stageCompletedNode.Active = !characters;
        levelPlate.Active = characters;
        // BattleData is read only when characters are shown, so it must be set in those states.
        var enemies = characters ? battleNode.BattleData!.GetEnemyList() : [];
        // Slots without an enemy get null and hide themselves; enemies beyond the last slot are
        // not shown.
        foreach (var (i, character) in characterNodes.Index())
            character.SetUnit(i < enemies.Count ? enemies[i] : null, greyed);
        DisplayNotableReward(rewards, true);
    }
}

/// An enemy on a leaf.
public sealed class UIBattleNodeMagicBeanCharacter(Label? levelText) : Component
{
    public readonly SceneObject characterVisualNode = new("Figure");
    public readonly Label starLevelText = Skin.Words("", 26);

    /// One for each tier of stars.
    public readonly SceneObject[] stars = [new("One", new PieceRenderer("star-on", 32)), new("Two", new PieceRenderer("star-two", 32))];

    UnitVisualConfig? unitVisual;
    AssetReference? currentReference;
    /// <summary>
    /// Number of the latest request; a callback holding an older one is out of date.
    /// </summary>
    int request;

    public void SetUnit(BattleData.Enemy? enemy, bool greyed)
    {
        // Comes before the early returns, so an emptied slot also drops its old figure and any
        // load under way.
        Release();
        owner.Active = enemy?.unitData != null;
        if (enemy?.unitData is not { } unit)
            return;
        if (levelText != null)
            levelText.text = TextProvider.GetText("MAGICBEAN_LEVEL", enemy.level.ToString());
        // Star levels count from 1. If starRange were 5, level 7 would give tier 1 and star 2,
        // while level 5 would still be tier 0 with star 5.
        var (tier, star) = ((enemy.starLevel - 1) / GameConstants.starRange, (enemy.starLevel - 1) % GameConstants.starRange + 1);
        foreach (var (i, sign) in stars.Index())
            sign.Active = i == tier;
        starLevelText.text = star.ToString();
        // Without a known figure the level and stars remain, and nothing is loaded or held for
        // release.
        if (unit.prefabAssetReference is not { } reference || !Assets.IsKnown(reference))
            return;
        currentReference = reference;
        var mine = request;
        AddressableAssetManager.instance.InstantiateUnitAsync(
            reference,
            characterVisualNode,
            visual =>
            {
                // Another unit was set meanwhile; this one has been released already.
                if (!this.IsAlive() || mine != request)
                {
                    // A figure that arrives too late belongs to nobody, so it is destroyed here.
                    if (visual.IsAlive())
                        visual.owner.Destroy();
                    return;
                }
                unitVisual = visual;
                visual?.Init(unit.visualSkin, false);
                visual?.ForceGreyout(greyed);
            },
            true
        );
    }

    void Release()
    {
        // Counting up first makes callbacks still under way stale.
        request++;
        // The reference is kept from the moment of the request, so a load that has not finished is
        // released too, with a null figure.
        if (currentReference != null)
            AddressableAssetManager.instance.ReleaseUnit(unitVisual, currentReference);
        (unitVisual, currentReference) = (null, null);
    }

    protected override void OnDestroy() => Release();
}

using System.Numerics;
using Tarnwick.Main.Player;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The story's map, behind the home screen.
public sealed class MapUi : BaseMapUi
{
    /// What goes on lies at the right edge of the screen; no battle should stay under it.
    public override float RoomBehindEnd => 5;

    public MapUi() => (gameMode, addPartialAccessibilityNextRegion) = (BattleModeEnum.NORMAL, true);
}

/// The map of the mirrors.
public sealed class MirrorMapUi : BaseMapUi
{
    public required BattleButton battleButton;

    public MirrorMapUi() => gameMode = BattleModeEnum.MIRROR;

    public override void SelectBattleNode(BattleNode? node)
    {
        base.SelectBattleNode(node);
        // As long as no mirror is open there is nobody to fight.
        stageLauncherObject?.SetActive(node != null);
        if (node?.BattleData is { } battle)
            battleButton.SelectBattle(battle);
    }
}

/// The map that goes up.
public sealed class MagicBeanMapUi : BaseMapUi
{
    BattleData? selectedBattle;

    public MagicBeanMapUi()
    {
        gameMode = BattleModeEnum.MAGIC_BEAN;
        cameraAllowedMoves = MapCameraAllowedDirections.Vertical;
        worldMapTemplate = MapLook.World;
    }

    /// Upwards, until the stars and the level of the next leaf are seen below the bar.
    protected override Vector2 LookAhead => new(0, 0.4f);

    protected override void CheckStartAnimations() => History.lastBeatenBattle = null;

    public override void SelectBattleNode(BattleNode? node)
    {
        if (node?.Get<UiBattleNode>() is { } view)
            switch (view.State)
            {
                case UiBattleNodeState.ONGOING or UiBattleNodeState.UNLOCKED:
                    base.SelectBattleNode(node);
                    selectedBattle = node.BattleData;
                    break;
                case UiBattleNodeState.COMPLETE:
                    playerTransform.position = new(view.GetCrownPosition(), playerTransform.position.Z);
                    break;
            }
        playerTransform.SetActive(SelectedBattleNode != null);
        stageLauncherObject?.SetActive(SelectedBattleNode != null);
    }

    public override void OnBattleButton()
    {
        if (selectedBattle != null)
            TryOpenEditTeam(selectedBattle);
    }
}

/// The map of a fair: the one land of the path that was chosen.
public sealed class SpecialMapUi : BaseMapUi
{
    public required BattleButton battleButton;
    SpecialEventData? eventData;

    public SpecialMapUi() => gameMode = BattleModeEnum.SPECIAL;

    protected override List<RegionData> Regions =>
        eventData == null ? [] : [eventData.GetRegion(Math.Max(0, UserHelper.GetEventDifficulty(eventData.internalId).Difficulty))];

    /// Before it is first shown.
    public void Init(SpecialEventData record) => battleButton.cost.Event = eventData = record;

    /// Whoever comes back later stands before the next battle, not before one that was won again.
    protected override void CheckStartAnimations()
    {
        base.CheckStartAnimations();
        History.lastBeatenBattle = null;
    }

    /// The land is called like the event, whose name stands above it.
    protected override void OnCurrentRegionLoaded()
    {
        base.OnCurrentRegionLoaded();
        currentRegion?.ActivationRegionPanel(false);
    }

    public override void SelectBattleNode(BattleNode? node)
    {
        if (node?.Get<UiBattleNode>()?.State is null or UiBattleNodeState.LOCKED)
            return;
        base.SelectBattleNode(node);
        battleButton.SelectBattle(node.BattleData!);
    }
}

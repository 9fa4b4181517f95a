using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The map of a fair: the one land of the path that was chosen.
public sealed class SpecialMapUi : BaseMapUi
{
    public readonly BattleButton battleButton;
    SpecialEventData? eventData;

    public SpecialMapUi()
        : base(MapLook.FoggyWorld())
    {
        gameMode = BattleModeEnum.SPECIAL;
        BattleButton.Create(Skin.At(0, 70, 368, 128), out battleButton);
    }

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

using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The map of a fair: one region, that of the selected difficulty.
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

    /// Must be called before the map starts.
    public void Init(SpecialEventData record) => battleButton.cost.Event = eventData = record;

    /// A battle that was won again does not become the current one.
    protected override void CheckStartAnimations()
    {
        base.CheckStartAnimations();
        History.lastBeatenBattle = null;
    }

    /// The event's name is already in the header.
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

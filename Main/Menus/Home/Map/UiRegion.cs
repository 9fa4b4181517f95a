/*
 * Holds the battle nodes of one stretch of map and lines the stretch up with its neighbours.
 * OnRegionDataLoaded creates the nodes and must come before anything that selects or refreshes
 * battles. SetPosition moves the region and then renews its horizontal bounds; AttachAfter and
 * AttachBefore use it to make two joints meet. SelectCurrentBattleNode picks a battle from the
 * history and puts the player's marker on it. Hiding is delayed by a routine that a later call can
 * cancel.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A region of a world map with its battles. It joins its neighbours at two points and sets the light while it is in view.
public class UiRegion : Component
{
    public readonly SceneObject PreviousRegionAttachNode = new("Previous") { tag = "MinAnchor" };
    public readonly SceneObject NextRegionAttachNode = new("Next") { tag = "MaxAnchor" };
    public Label? regionTitle;
    public Color lightColor = Color.White;
    public float lightIntensity = 1;

    /// Creates the region's battles.
    public Func<RegionData, IEnumerable<BattleNode>> placeBattles = _ => [];

    /// Reads the region's pictures, which is left until the camera comes near.
    public Func<Task> fetchPictures = () => Task.CompletedTask;

    protected MapCamera? mapCamera;
    protected RegionData? regionData;
    protected BattleNode[] battleNodes = [];
    SceneObject? playerPositionTransform;
    /// <summary>
    /// The place at creation, passed to the parallax layers along with each new position.
    /// </summary>
    Vector3 loadingPosition;
    List<BattleNode>? towerNodes;
    /// <summary>
    /// Both bounds are 0 until SetPosition has run.
    /// </summary>
    float minX;
    float maxX;
    /// <summary>
    /// The pending deactivation, or null when none is waiting.
    /// </summary>
    Routine? stateRoutine;

    protected static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    public int RegionDataID => regionData?.internalId ?? -1;

    protected override void OnCreate() => loadingPosition = owner.position;

    public virtual void OnRegionDataLoaded(RegionData data)
    {
        regionData = data;
        battleNodes = [.. placeBattles(data)];
        // The name of the mirrors' only region is already in the header.
        if (regionTitle != null && data.mode != BattleModeEnum.MIRROR)
            regionTitle.text = data.NameLoca;
    }

    public void SetMapCamera(MapCamera camera) => mapCamera = camera;

    public void SetPlayerPositionTransform(SceneObject marker) => playerPositionTransform = marker;

    public virtual SceneObject? GetFirstNodeTransform() => battleNodes.FirstOrDefault()?.owner;

    public virtual SceneObject? GetLastNodeTransform() => battleNodes.LastOrDefault()?.owner;

    public virtual bool IsReady => regionData != null;
    public bool NodeIsLoad => battleNodes.Length > 0;
    public ReadOnlySpan<BattleNode> BattleNodes => battleNodes;

    public bool CanStartBattle(BattleData battle) => History.IsUnlocked(battle);

    public bool IsInXBounds(Vector2 position) => minX <= position.X && position.X <= maxX;

    public BattleNode? GetBattleNode(int battleId) => Array.Find(battleNodes, n => n.BattleData?.internalId == battleId);

    /// <summary>
    /// Built on the first call and then kept, so call it only after the nodes exist; an empty list
    /// from an earlier call would stay.
    /// </summary>
    public List<BattleNode> GetTowerBattleNodes() => towerNodes ??= [.. battleNodes.Where(n => n.Get<UiBattleNodeCastle>() != null)];

    internal static Vector2 Flat(SceneObject o) => new(o.position.X, o.position.Y);

    /// <summary>
    /// 0 gives the previous joint, 1 the next and 0.5 the middle. Values outside that range run
    /// past the joints, as Lerp does not clamp.
    /// </summary>
    public Vector2 GetPercentRegion(float percent) => Vector2.Lerp(Flat(PreviousRegionAttachNode), Flat(NextRegionAttachNode), percent);

    public void UpdateBattleProgress()
    {
        foreach (var node in battleNodes)
            node.Get<UiBattleNode>()?.CheckState(History);
    }

    /// Selects the current battle, or else the first unlocked one, star battles first.
    public virtual BattleNode? SelectCurrentBattleNode(int lastBattleId)
    {
        // -1 means that no particular battle is asked for; the current one from the progress is
        // used.
        if (lastBattleId == -1)
            lastBattleId = History.GetBattleProgress<BattleProgress>(regionData!.mode)!.GetBattleId();
        var (star, others) = (
            battleNodes.Where(n => n.BattleData!.nodeType == BattleNodeEnum.Type.SPOT_STAR),
            battleNodes.Where(n => n.BattleData!.nodeType != BattleNodeEnum.Type.SPOT_STAR)
        );
        // The wanted battle is looked for only among ordinary ones. If the id belongs to a star
        // battle, the first startable battle is taken instead, with star battles ahead of the
        // others.
        var node = others.FirstOrDefault(n => n.BattleData!.internalId == lastBattleId)
            ?? star.Concat(others).FirstOrDefault(n => CanStartBattle(n.BattleData!));
        // When nothing can be selected the marker stays as it was; only SelectBattleNode(null)
        // hides it.
        if (node != null)
            SelectBattleNode(node);
        return node;
    }

    public void SelectBattleNode(BattleNode? node)
    {
        if (playerPositionTransform == null)
            return;
        playerPositionTransform.Active = node != null;
        // The marker takes the crown's x and y but keeps its own depth. A node without a view
        // leaves it where it stood.
        if (node?.Get<UiBattleNode>() is { } view)
            playerPositionTransform.position = new(view.GetCrownPosition(), playerPositionTransform.position.Z);
    }

    public void SetPosition(Vector2 position)
    {
        owner.position = new(position, owner.position.Z);
        foreach (var layers in owner.GetAllBelow<Parallax>(true))
            layers.OnContainerPositionSetup(owner.position, loadingPosition);
        // Read after the move, because the joints travel with the owner. Min and Max allow either
        // joint to be the left one.
        minX = Math.Min(PreviousRegionAttachNode.position.X, NextRegionAttachNode.position.X);
        maxX = Math.Max(PreviousRegionAttachNode.position.X, NextRegionAttachNode.position.X);
    }

    /// <summary>
    /// With this next joint at x 20, the other owner at 5 and its previous joint at 1, the owner
    /// moves to 24 and the joints meet at 20.
    /// </summary>
    public void AttachAfter(UiRegion region) =>
        region.SetPosition(Flat(NextRegionAttachNode) + Flat(region.owner) - Flat(region.PreviousRegionAttachNode));

    public void AttachBefore(UiRegion region) =>
        region.SetPosition(Flat(PreviousRegionAttachNode) + Flat(region.owner) - Flat(region.NextRegionAttachNode));

    /// Deactivates at the end of the frame, unless the region is needed again in the same frame.
    public void SetObjectState(bool active)
    {
        // Whatever is requested, a waiting deactivation is dropped first; otherwise it would hide
        // a region that has just been shown again. A region already inactive in the hierarchy
        // starts no routine.
        stateRoutine?.Stop();
        stateRoutine = null;
        if (active)
            owner.Active = true;
        else if (owner.ActiveInHierarchy)
            stateRoutine = StartRoutine(DeactivateLater());
    }

    System.Collections.IEnumerator DeactivateLater()
    {
        yield return Wait.EndOfFrame;
        // Cleared before the object goes inactive, so no later call tries to stop a routine that
        // has finished.
        stateRoutine = null;
        owner.Active = false;
    }

    public void ActivationRegionPanel(bool active) => regionTitle?.owner.Active = active;

    public void ActivationRegionPanelAnimation(float time, float endValue)
    {
        if (regionTitle is not { } title)
            return;
        // Starts from the present alpha, so a fade that begins midway does not jump.
        new Tween(this, title.color.A, endValue, time, alpha => title.color = title.color.WithAlpha(alpha));
    }
}

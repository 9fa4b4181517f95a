/*
 * Shows a short run of consecutive battles on a movable piece of stalk, so that a few pieces can
 * serve a long list. The region hands over the data once with SetRegionData, moves the piece with
 * SetPosition or has a neighbour line it up, and fills it with SetFirstElementId, which needs the
 * data. The two joints give both the bounds and the points where pieces meet.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A part of the beanstalk with a few battles. It is hidden until it has a position.
public sealed class UIMagicBeanRegionSection(SceneObject bottom, SceneObject top, SceneObject foot, List<UIBattleNodeMagicBean> nodes)
    : Component
{
    public readonly SceneObject PreviousRegionAttachNode = bottom;
    public readonly SceneObject NextRegionAttachNode = top;

    /// From the lowest to the highest.
    public readonly List<UIBattleNodeMagicBean> uIBattleNodes = nodes;

    /// Seen only below the first battle.
    public readonly SceneObject foot = foot;

    int lastVisibleId = -1;
    RegionData? regionData;
    Vector3 loadingPosition;

    public int FirstElementId { get; private set; } = -1;

    protected override void OnCreate()
    {
        loadingPosition = owner.position;
        // Parallax is neutral when the camera looks at the middle of the section.
        foreach (var layers in owner.GetAllBelow<Parallax>(true))
            layers.SetCameraReferencePosition(loadingPosition);
    }

    public void SetRegionData(RegionData data) => regionData = data;

    public Vector2 GetBottomPosition() => UiRegion.Flat(PreviousRegionAttachNode);

    public Vector2 GetTopPosition() => UiRegion.Flat(NextRegionAttachNode);

    public UIBattleNodeMagicBean GetNode(int index) => uIBattleNodes[index];

    public SceneObject GetFirstNodeTransform() => uIBattleNodes[0].owner;

    public SceneObject GetLastNodeTransform() => uIBattleNodes[^1].owner;

    /// <summary>
    /// Both ends count, so a camera exactly on a shared joint is inside two sections at once.
    /// </summary>
    public bool IsInBounds(Vector2 position) => GetBottomPosition().Y <= position.Y && position.Y <= GetTopPosition().Y;

    public void SetPosition(Vector2 position)
    {
        owner.position = new(position, owner.position.Z);
        foreach (var layers in owner.GetAllBelow<Parallax>(true))
            layers.OnContainerPositionSetup(owner.position, loadingPosition);
        owner.Active = true;
    }

    public void AttachAfter(UIMagicBeanRegionSection section) =>
        section.SetPosition(GetTopPosition() + UiRegion.Flat(section.owner) - section.GetBottomPosition());

    /// <summary>
    /// Keeps the other section's offset between owner and joint. With this bottom at y 10, the
    /// other owner at 3 and its top at 7, the owner moves to 6 and its top lands on 10.
    /// </summary>
    public void AttachBefore(UIMagicBeanRegionSection section) =>
        section.SetPosition(GetBottomPosition() + UiRegion.Flat(section.owner) - section.GetTopPosition());

    public void SetFirstElementId(int id, int lastVisible)
    {
        // Refilling is skipped when neither value has changed. The region passes multiples of its
        // section size, so the initial -1 cannot match the first call.
        if ((id, lastVisible) == (FirstElementId, lastVisibleId))
            return;
        (FirstElementId, lastVisibleId) = (id, lastVisible);
        foot.Active = id < 0;
        var battles = regionData!.GetBattleDatas();
        foreach (var (i, node) in uIBattleNodes.Index())
        {
            // Below the first battle the id is negative: with id -2 and two nodes the numbers are
            // -2 and -1, so both nodes are hidden and only the foot shows.
            var number = id + i;
            var exists = number >= 0 && number < battles.Count;
            node.owner.Active = exists;
            node.SetBattleData(exists ? battles[number] : null, exists && number > lastVisible);
        }
    }
}

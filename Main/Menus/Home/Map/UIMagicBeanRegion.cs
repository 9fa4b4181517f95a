using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A land that only goes up. However many battles it has, three sections show them: the one with the player, the one above and the one below.
/// When the camera climbs into the next one, the one that was left behind is filled anew and put on top.
public sealed class UIMagicBeanRegion : UiRegion
{
    public const int nodesPerSection = 2;

    /// So many battles after the next one can be looked at.
    const int nbPreviewBattles = 3;

    /// How far the garden reaches down from the foot of the stalk, as a share of a section's height.
    const float gardenDepth = 0.58f;

    Func<UIMagicBeanRegionSection>? mapSectionTemplate;

    UIMagicBeanRegionSection? currentMapSection;
    UIMagicBeanRegionSection? nextMapSection;
    UIMagicBeanRegionSection? previousMapSection;
    int currentProgressBattleIndexInList;
    Vector2 currentCameraPosition;

    public override bool IsReady => currentMapSection != null;

    public override SceneObject? GetFirstNodeTransform() => currentMapSection?.GetFirstNodeTransform();

    public override SceneObject? GetLastNodeTransform() => currentMapSection?.GetLastNodeTransform();

    /// The way from the foot of a section to its top.
    Vector2 Height => currentMapSection!.GetTopPosition() - currentMapSection.GetBottomPosition();

    /// The pictures are there. The sky goes along with the camera.
    public void CreateSections(SceneObject sky, Func<UIMagicBeanRegionSection> template)
    {
        mapSectionTemplate = template;
        mapCamera!.owner.Add(sky);
        CreateSections();
    }

    public override void OnRegionDataLoaded(RegionData data)
    {
        base.OnRegionDataLoaded(data);
        CreateSections();
    }

    /// Record and pictures come in any order.
    void CreateSections()
    {
        if (regionData == null || mapSectionTemplate == null)
            return;
        var made = new UIMagicBeanRegionSection[3];
        for (var i = 0; i < made.Length; i++)
        {
            made[i] = mapSectionTemplate();
            made[i].SetRegionData(regionData);
            owner.Add(made[i].owner);
            made[i].owner.SetActive(false);
        }
        currentMapSection = made[0];
        nextMapSection = made[1];
        previousMapSection = made[2];
        battleNodes = [.. made.SelectMany(s => s.uIBattleNodes).Select(n => n.battleNode)];
    }

    public override BattleNode? SelectCurrentBattleNode(int lastBattleId)
    {
        if (currentMapSection is not { } section)
            return null;
        var battles = regionData!.GetBattleDatas();
        if (lastBattleId == -1)
            lastBattleId = History.GetBattleProgress<BattleProgress>(regionData.mode)!.GetBattleId();
        currentProgressBattleIndexInList = Math.Max(0, battles.ToList().FindIndex(b => b.internalId == lastBattleId));
        var (height, number) = (Height, currentProgressBattleIndexInList / nodesPerSection);
        section.SetPosition(Flat(section.owner) + height * number);
        SetCurrentSection(section, nodesPerSection * number);

        // The camera may look down to the garden below the first leaf, and as far up as there is something to see.
        var last = Math.Min(battles.Count, currentProgressBattleIndexInList + nbPreviewBattles + 1);
        var sections = (last + nodesPerSection - 1) / nodesPerSection;
        var foot = section.GetBottomPosition() - height * number;
        Put(PreviousRegionAttachNode, foot - height * gardenDepth);
        Put(NextRegionAttachNode, foot + height * sections);
        mapCamera?.InitMinMax();
        return section.GetNode(currentProgressBattleIndexInList % nodesPerSection).battleNode;
    }

    static void Put(SceneObject joint, Vector2 place) => joint.position = new(place, joint.position.Z);

    void SetCurrentSection(UIMagicBeanRegionSection section, int firstElementId)
    {
        if (section == previousMapSection)
            (currentMapSection, nextMapSection, previousMapSection) = (previousMapSection, currentMapSection, nextMapSection);
        else if (section == nextMapSection)
            (currentMapSection, nextMapSection, previousMapSection) = (nextMapSection, previousMapSection, currentMapSection);
        currentMapSection!.AttachAfter(nextMapSection!);
        currentMapSection.AttachBefore(previousMapSection!);
        var lastVisible = nbPreviewBattles + currentProgressBattleIndexInList;
        currentMapSection.SetFirstElementId(firstElementId, lastVisible);
        nextMapSection!.SetFirstElementId(firstElementId + nodesPerSection, lastVisible);
        previousMapSection!.SetFirstElementId(firstElementId - nodesPerSection, lastVisible);
    }

    protected override void OnFrame()
    {
        if (!mapCamera.IsAlive() || currentMapSection == null)
            return;
        var camera = Flat(mapCamera.owner);
        if (Vector2.DistanceSquared(camera, currentCameraPosition) <= 0.1f)
            return;
        if (!currentMapSection.IsInBounds(camera))
        {
            if (previousMapSection!.IsInBounds(camera))
                SetCurrentSection(previousMapSection, previousMapSection.FirstElementId);
            else if (nextMapSection!.IsInBounds(camera))
                SetCurrentSection(nextMapSection, nextMapSection.FirstElementId);
        }
        currentCameraPosition = camera;
    }
}

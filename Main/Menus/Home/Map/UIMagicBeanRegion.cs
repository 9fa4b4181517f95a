using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// A region that goes up. Three sections show all of its battles: the one in view, the one above and the one below.
/// When the camera enters the next section, the one furthest behind is reused ahead.
public sealed class UIMagicBeanRegion : UiRegion
{
    public const int nodesPerSection = 2;

    /// How many battles after the next one are shown.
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

    Vector2 Height => currentMapSection!.GetTopPosition() - currentMapSection.GetBottomPosition();

    /// Called when the scenery is loaded. The sky moves with the camera.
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

    /// Record and scenery can arrive in any order.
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
            made[i].owner.Active = false;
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

        // The bounds of the camera: from the garden below the first leaf to the last previewed battle.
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
        var left = currentMapSection;
        if (section == previousMapSection)
        {
            previousMapSection = nextMapSection;
            nextMapSection = left;
        }
        else if (section == nextMapSection)
        {
            nextMapSection = previousMapSection;
            previousMapSection = left;
        }
        currentMapSection = section;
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

/*
 * Puts a mission that rewards the item into the find list; IsOpen decides both whether the menu
 * creates the panel and whether a later refresh still shows it.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// A mission that rewards the item.
public sealed class AchievementShortcut(FindShortcutMenu menu, AchievementShortcutData way) : ShortcutPanel(menu)
{
    public override ShortcutEnum Kind => ShortcutEnum.Achievement;
    protected override string Title => TextProvider.GetText("FIND_SHARD_ACHIEVEMENT");
    /// <summary>
    /// The mission must exist here: the menu creates this panel after IsOpen has found it.
    /// </summary>
    protected override string Name => way.missionList.GetMission(way.missionId)!.GetDescriptionText();
    protected override AssetReference Picture { get; } = new("menus/Missions");

    protected override IEnumerable<SceneObject> Parts() => [GoButton(way.Go)];

    /// <summary>
    /// A mission claimed in the meantime hides its own panel, without a rebuild of the list.
    /// </summary>
    public override void RefreshDisplay() => owner.Active = IsOpen(way);

    /// Whether the mission is open: not completed, and not waiting for another one.
    public static bool IsOpen(AchievementShortcutData way) =>
        way.missionList.GetMission(way.missionId)?.IsOpen(way.missionList.internalId) == true
        && !PlayerFacts.Current.IsMissionClaimed(way.missionList.internalId, way.missionId);
}

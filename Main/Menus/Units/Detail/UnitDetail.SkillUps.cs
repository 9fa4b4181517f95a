/*
 * Shows the skills gained over a range of levels in popups, one at a time. The sequence queues a
 * card for each level and skill and opens the first; closing a popup removes its card and opens
 * the next. The front card stays queued while its popup is open, so an empty queue means that
 * nothing is pending or shown.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// Shows new and improved skills after a level-up, one card after the other.
public sealed partial class UnitDetail
{
    readonly Queue<SkillUpPopupData> skillUpPopupDatas = [];

    public bool HasPendingOrRunningSkillUp => skillUpPopupDatas.Count > 0;

    /// Both levels are inclusive.
    public void DisplaySkillUpSequence(int levelUpRangeStart, int levelUpRangeEnd)
    {
        if (levelUpRangeStart < 2 || levelUpRangeEnd < levelUpRangeStart || levelUpRangeEnd > GameConstants.maxUnitLevel)
            return;
        var wasEmpty = skillUpPopupDatas.Count == 0;
        for (var level = levelUpRangeStart; level <= levelUpRangeEnd; level++)
            foreach (var (type, skill, tier, before) in SkillLook.NewAt(unitData, level))
            {
                skillUpPopupDatas.Enqueue(new(skill, tier, type, unitPortrait.Sprite, before));
                NotificationManager.Post(new UnitSkillUnlockedNotification(type), true);
            }
        // With cards still queued, the close callback of the open popup reaches the new ones.
        if (wasEmpty)
            OpenNextSkillUpPopup();
    }

    void OpenNextSkillUpPopup()
    {
        if (skillUpPopupDatas.TryPeek(out var next))
            Navigation.OpenPopup<PopupSkillUp>(next)?.SetOnPopupSkillUpCloseCallback(OnPopupSkillUpClose);
    }

    void OnPopupSkillUpClose()
    {
        skillUpPopupDatas.TryDequeue(out _);
        OpenNextSkillUpPopup();
    }
}

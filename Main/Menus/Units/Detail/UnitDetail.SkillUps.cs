using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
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
            foreach (var (type, skills, levels) in SkillLook.SlotsOf(unitData))
            {
                var tier = UnitStatsHelpers.ComputeSkillLevel(level, levels, skills);
                if (tier <= 0 || levels[tier - 1] != level || skills[tier - 1] is not { } skill)
                    continue;
                skillUpPopupDatas.Enqueue(new(skill, tier, type, unitPortrait.Sprite, tier > 1 ? skills[tier - 2] : null));
                NotificationManager.Post(new UnitSkillUnlockedNotification(type), true);
            }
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

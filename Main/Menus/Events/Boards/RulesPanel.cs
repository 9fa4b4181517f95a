using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// What one does in an event, pinned up on a notice.
public sealed class RulesPanel : Component, IRulesRewardsPanel
{
    public required Label title;
    public required Label subTitle;
    public required Label rules;
    public required EventTimer timer;

    public string TabKey => "EVENT_SUMMARY_TAB";
    public float ScrollValue => 1;

    public void Init(RulesEventData happening)
    {
        title.text = TextProvider.GetText(happening.RulesTitleKey);
        subTitle.text = TextProvider.GetText(happening.RulesSubtitleKey);
        rules.text = TextProvider.GetText(happening.RulesKey);
        if (happening.eventSharedData.isTutorial)
            timer.owner.SetActive(false);
        else
            timer.customEventData = happening;
    }

    public void Open(float scrollValue) => owner.SetActive(true);

    public void Close() => owner.SetActive(false);
}

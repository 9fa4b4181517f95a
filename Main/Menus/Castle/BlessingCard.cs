using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Castle;

/// The card of a blessing: its effects, its target, and the remaining time of a scheduled one.
public sealed partial class BlessingCard : SkillToolTipOpener
{
    Action<BlessingCard>? callback;
    Action? callbackClose;
    ScheduleEvent? scheduler;
    int castleId = -1;
    bool canSelect;

    public BlessingData blessing { get; private set; } = null!;
    public bool IsScheduled => scheduler != null;

    public string GetBlessingName() => skillTitle.text;

    public void Init(BlessingData data, Action<BlessingCard>? click, Action? chosen, int castle, bool selectable, bool cardOnly = false)
    {
        blessing = data;
        callback = click;
        callbackClose = chosen;
        castleId = castle;
        canSelect = selectable;
        // A chosen one lasts as long as the run, even if it is also given to everybody for some days.
        scheduler = selectable ? null : ScheduledBlessingsManager.GetScheduler(data.internalId);
        timer.container!.Active = scheduler != null;
        Cancel(RefreshTimer);
        if (scheduler != null)
        {
            RefreshTimer();
            Repeat(RefreshTimer, 1, 1);
        }
        skillTitle.text = TextProvider.GetText(data.GetNameLoca());
        rarity.Name = $"blessing-{data.rarity.ToString().ToLowerInvariant()}";
        skillImage.LoadIcon(data.GetIcon());
        target.Tell(data);
        targetText.text = target.HasPicture ? "" : TextProvider.GetText(((IToolTipHandler)target).NameKey);
        skillEffects = data.skillData?.skillEffectDatas ?? [];
        if (data.skillData != null && skillEffects.Count == 0)
            Log.Error($"No skill effect in skill: {data.skillData.nameLoca}");
        detailText.SetText(data.GetCustomDescriptionLoca() is { Length: > 0 } own ? own : DescribeEffects());
        header.Active = !cardOnly;
        footer.Active = true;
        UnselectCard();
    }

    void RefreshTimer()
    {
        var left = scheduler!.RemainingTime;
        timer.UpdateTimer(left ?? TextProvider.GetText("BLESSING_EXPIRED"));
        if (left == null)
            Cancel(RefreshTimer);
    }

    /// A tap on an effect in the text explains it; any tap selects the card.
    public override void OnPointerClick(PointerEvent e)
    {
        base.OnPointerClick(e);
        Select();
    }

    public void Select()
    {
        callback?.Invoke(this);
        if (canSelect)
            SelectCard();
    }

    public void OnChooseBlessing() => CastleNetworkHelper.ChooseBlessing(castleId, blessing.internalId, callbackClose);

    /// Replaces the target by a button.
    public void EnableGoButton(string key, Action action)
    {
        footer.Active = true;
        goButton.Active = true;
        goText.text = TextProvider.GetText(key);
        target.owner.Active = false;
        targetText.text = "";
        goButton.Need<Button>().onClick.Add(action);
    }
}

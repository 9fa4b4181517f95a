using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Main.UI;

/// Explains the status effects in the text of a skill. Each is a link with its index in the list of effects.
public class SkillToolTipOpener(Label text) : ClickToolTipOpener, IToolTipHandler
{
    const float smallestEvenSize = 24;

    protected readonly AssetText detailText = new() { text = text };

    /// By default the one that all menus share.
    public UIToolTip? toolTip;

    /// The links contain indices of this list.
    public IReadOnlyList<SkillEffectDataWithChance> skillEffects = [];

    /// Called for a press outside all links.
    public Action? pressedBeside;

    SkillEffectData? shown;

    AssetReference? IToolTipHandler.Icon => shown?.iconRef;
    string IToolTipHandler.NameKey => shown?.nameLoca ?? "";
    string IToolTipHandler.DescKey => shown?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => detailText.RectTransform;
    bool IToolTipHandler.ToolTipCondition => shown != null;
    UIToolTip? IToolTipHandler.ToolTip => toolTip ?? MenuManager.instance?.rewardDetail;

    /// One sentence for each effect that has a text.
    protected string DescribeEffects()
    {
        var text = new StringBuilder();
        foreach (var (i, effect) in skillEffects.Index())
        {
            if (effect?.skillEffectData is not { } data || string.IsNullOrEmpty(effect.simplifiedDescription))
                continue;
            var iconName = data.iconName.Length > 0 ? data.iconName : data.iconRef?.Key;
            var icon = Assets.IsKnown(data.iconRef) ? $"\u00A0<sprite name=\"{iconName}\">" : "";
            // Loads now, so that a popup can wait for it. Otherwise it would begin when the text is drawn.
            if (icon != "")
                Pieces.Get(iconName!, detailText.text.owner, static _ => { });
            if (text.Length > 0)
                text.Append(TextProvider.GetText("SKILL_EFFECT_CONCATENATION"));
            text.Append(
                TextProvider.GetText(
                    effect.simplifiedDescription + (data.duration > 1 ? "_PLURAL" : ""),
                    $"<link=\"{i}\"><color=#C9457C><b>{TextProvider.GetText(data.nameLoca)}</b></color>{icon}</link>",
                    effect.hitChance.ToString(),
                    data.duration.ToString()
                )
            );
        }
        return text.ToString();
    }

    /// Gives the texts of several cards the same size. Only longer texts may be smaller.
    public static void Even(IReadOnlyCollection<SkillToolTipOpener> cards)
    {
        if (cards.Count == 0)
            return;
        var size = Math.Max(smallestEvenSize, cards.Min(c => c.detailText.text.ShownSize));
        foreach (var card in cards)
            card.detailText.text.size = size;
    }

    public override void OnPointerClick(PointerEvent e)
    {
        if (!int.TryParse(detailText.FindIntersectingLink(e.pressPosition), out var index) || index < 0 || index >= skillEffects.Count)
        {
            pressedBeside?.Invoke();
            return;
        }
        shown = skillEffects[index].skillEffectData;
        base.OnPointerClick(e);
    }
}

using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Explains the status effects that the text of a skill names: each is a link with its place in the skill's list of effects.
public class SkillToolTipOpener : ClickToolTipOpener, IToolTipHandler
{
    public required AssetText detailText;
    public UIToolTip? toolTip;

    /// What the links count through.
    public IReadOnlyList<SkillEffectDataWithChance> skillEffects = [];

    /// A press that met no link.
    public Action? pressedBeside;

    SkillEffectData? shown;

    AssetReference? IToolTipHandler.Icon => shown?.iconRef;
    string IToolTipHandler.NameKey => shown?.nameLoca ?? "";
    string IToolTipHandler.DescKey => shown?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => detailText.RectTransform;
    bool IToolTipHandler.ToolTipCondition => shown != null;
    UIToolTip? IToolTipHandler.ToolTip => toolTip ?? MenuManager.instance?.rewardDetail;

    /// One sentence for each effect that has one; the link carries the effect's place in the list.
    protected string DescribeEffects()
    {
        var text = new StringBuilder();
        var told = new HashSet<string>();
        foreach (var (i, effect) in skillEffects.Index())
        {
            if (effect?.skillEffectData is not { } data || string.IsNullOrEmpty(effect.simplifiedDescription))
                continue;
            var icon = Assets.IsKnown(data.iconRef) ? $"\u00A0<sprite name=\"{data.iconRef!.Key}\">" : "";
            var name = $"<color=#C9457C><b>{TextProvider.GetText(data.nameLoca)}</b></color>{icon}";
            // Whoever has been named need not be named again, if there is no more to say.
            if (!told.Add(name) && Sentence(name) == name)
                continue;
            if (text.Length > 0)
                text.Append(TextProvider.GetText("SKILL_EFFECT_CONCATENATION"));
            text.Append(Sentence($"<link=\"{i}\">{name}</link>"));

            string Sentence(string who) =>
                TextProvider.GetText(
                    effect.simplifiedDescription + (data.duration > 1 ? "_PLURAL" : ""),
                    who,
                    effect.hitChance.ToString(),
                    data.duration.ToString()
                );
        }
        return text.ToString();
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

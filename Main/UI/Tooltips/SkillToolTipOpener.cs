using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Explains the status effects that the text of a skill names: each is a link with its place in the skill's list of effects.
public class SkillToolTipOpener : ClickToolTipOpener, IToolTipHandler
{
    public required AssetText detailText;
    public UIToolTip? toolTip;

    /// What the links count through.
    public IReadOnlyList<SkillEffectDataWithChance> skillEffects = [];

    SkillEffectData? shown;

    AssetReference? IToolTipHandler.Icon => shown?.iconRef;
    string IToolTipHandler.NameKey => shown?.nameLoca ?? "";
    string IToolTipHandler.DescKey => shown?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => detailText.RectTransform;
    bool IToolTipHandler.ToolTipCondition => shown != null;
    UIToolTip? IToolTipHandler.ToolTip => toolTip ?? MenuManager.instance?.rewardDetail;

    public override void OnPointerClick(PointerEvent e)
    {
        if (!int.TryParse(detailText.FindIntersectingLink(e.pressPosition), out var index) || index < 0 || index >= skillEffects.Count)
            return;
        shown = skillEffects[index].skillEffectData;
        base.OnPointerClick(e);
    }
}

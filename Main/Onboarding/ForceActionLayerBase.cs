using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Onboarding;

/// How the player is led to one action: when, by whom and with which words, and what is lit besides.
public class ForceActionConfig(
    float delaySeconds,
    List<string> additionnalHighlights,
    bool charaVisible,
    bool textVisible,
    string text,
    bool safeArea
)
{
    public readonly float delaySeconds = delaySeconds;
    public readonly List<string> additionnalHighlights = additionnalHighlights;
    public readonly bool charaVisible = charaVisible,
        textVisible = textVisible,
        safeArea = safeArea;
    public readonly string text = text;
}

/// Darkens everything but what has been lifted above it. Somebody explains what is to be done.
public abstract class ForceActionLayerBase : Component
{
    public const string MaskName = "NoMaskFilter";

    public SceneObject? safeArea,
        arrow;
    public required Func<SceneObject> defaultCharacterPrefab,
        defaultTextBoxPrefab;
    protected SceneObject? character,
        textBox;
    Label? text;

    public SceneObject GetContainer(bool inSafeArea) => inSafeArea && safeArea != null ? safeArea : owner;

    public void LoadText(Label label) => text = label;

    public void SetNoMaskVisible(bool visible) => owner.Children.FirstOrDefault(c => c.name == MaskName)?.SetActive(visible);

    public void Init(ForceActionConfig config)
    {
        character?.SetActive(config.charaVisible);
        textBox?.SetActive(config.textVisible);
        if (text != null)
            text.text = TextProvider.GetText(config.text);
    }

    public virtual void SetVisibleForAll(bool visible)
    {
        character?.SetActive(visible);
        textBox?.SetActive(visible);
        SetNoMaskVisible(visible);
    }

    /// Whoever explains stands on the side where the target is not, and a hand points at it.
    public void PointTo(SceneObject target)
    {
        var isRight = owner.rect!.ScreenToLocal(target.rect!.LocalToScreen(target.rect.Area.Center)).X > owner.rect.Area.Center.X;
        character?.Get<Guide>()?.Stand(isRight ? HorizontalAlignment.Left : HorizontalAlignment.Right);
        textBox?.Get<SpeechBubble>()?.Stand(isRight ? HorizontalAlignment.Left : HorizontalAlignment.Right);
        owner.Add(PointingHand.Create(target));
    }

    protected static SceneObject Mask() =>
        new(
            MaskName,
            RectTransform.Fill(-400, -400, -400, -400),
            new Image { color = Skin.Night.WithAlpha(0.75f) },
            new OpacityFadeIn { autoFade = true, fadeTime = 0.2f }
        );
}

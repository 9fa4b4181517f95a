using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Story;

/// How the player is led to an action. The templates replace the usual guide and speech bubble.
public abstract class ForceActionConfig(ForceActionData data, Func<SceneObject>? charaTemplate, Func<SceneObject>? textTemplate)
{
    public readonly ForceActionData data = data;
    public readonly Func<SceneObject>? charaTemplate = charaTemplate;
    public readonly Func<SceneObject>? textTemplate = textTemplate;

    /// If true, one press ends the action; otherwise only its condition does.
    public bool isSingleActionButton = true;
}

/// A dark layer with a guide who explains what to do.
public abstract class ForceActionLayerBase : Component
{
    public const string MaskName = "NoMaskFilter";

    public SceneObject? safeArea;
    SceneObject? character;
    SceneObject? textBox;

    public SceneObject GetContainer(bool inSafeArea) => inSafeArea && safeArea != null ? safeArea : owner;

    public void SetNoMaskVisible(bool visible) => owner.Children.FirstOrDefault(c => c.name == MaskName)?.Active = visible;

    public void Init(ForceActionConfig config)
    {
        var (data, container) = (config.data, GetContainer(config.data.safeArea));
        container.Add(character = (config.charaTemplate ?? Guide.Create)());
        container.Add(textBox = (config.textTemplate ?? SpeechBubble.Create)());
        character.Active = data.showCharacter;
        textBox.Active = data.showTextBox;
        if (textBox.GetBelow<Label>() is { } label)
            label.text = TextProvider.GetText(data.text);
        Focus.BeginAnew();
    }

    /// The guide stands on the side opposite to the target.
    public void StandOpposite(SceneObject target)
    {
        var isRight = owner.rect!.ScreenToLocal(target.rect!.LocalToScreen(target.rect.Area.Center)).X > owner.rect.Area.Center.X;
        var side = isRight ? HorizontalAlignment.Left : HorizontalAlignment.Right;
        character?.Get<Guide>()?.Stand(side);
        textBox?.Get<SpeechBubble>()?.Stand(side, target);
    }

    /// The guide stands opposite to the target, and a hand points at it.
    protected PointingHand PointTo(SceneObject target)
    {
        StandOpposite(target);
        var hand = PointingHand.Create(target);
        owner.Add(hand);
        // Above the dark layer, and below the guide and the speech bubble.
        hand.SiblingIndex = 1;
        var pointing = hand.Need<PointingHand>();
        pointing.words = textBox;
        return pointing;
    }

    protected static SceneObject Mask() =>
        new(
            MaskName,
            RectTransform.Fill(-400, -400, -400, -400),
            new Image { color = Skin.Night.WithAlpha(0.75f) },
            new OpacityFadeIn { autoFade = true, fadeTime = 0.2f }
        );
}

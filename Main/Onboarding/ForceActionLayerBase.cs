using Tarnwick.Engine;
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

    protected static SceneObject Mask() =>
        new(MaskName, RectTransform.Fill(-400, -400, -400, -400), new Image { color = Skin.Night.WithAlpha(0.6f) });

    protected static SceneObject Speaker()
    {
        var face = new RoundImage { raycastTarget = false, color = Skin.Dusk };
        if (Assets.IsKnown("card/wren"))
            Pieces.Get("card/wren", found => (face.sprite, face.color) = (found, Color.White));
        return new(
            "Speaker",
            RectTransform.At(Anchor.LowerLeft, 70, 150, 240, 240),
            new RoundImage { color = Skin.Honey, raycastTarget = false }
        )
        {
            new SceneObject("Face", RectTransform.Fill(10, 10, 10, 10), face),
        };
    }

    protected static SceneObject Words()
    {
        var label = Skin.Print("", 34, smallest: 24);
        return new("TextBox", RectTransform.At(Anchor.LowerLeft, 350, 190, 640, 150), new Piece("panel-page") { raycastTarget = false })
        {
            new SceneObject("Text", RectTransform.Fill(36, 24, 36, 24), label),
        };
    }
}

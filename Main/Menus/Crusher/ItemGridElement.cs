using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Crusher;

/// A place in the crusher's larder, with or without something in it.
public sealed class ItemGridElement : Component
{
    public required UIReward reward;
    public required Button button;
    public required OpacityFadeIn fade;

    public ItemData? Item { get; private set; }

    public void Init(ItemData item, long amount, Action click)
    {
        Item = item;
        reward.owner.SetActive(true);
        reward.Init(item, amount);
        button.onClick.Clear();
        button.onClick.Add(click);
        button.interactable = true;
        FadeIn();
    }

    public void FadeIn() => fade.StartFade();

    public void Hide()
    {
        Item = null;
        reward.owner.SetActive(false);
        button.interactable = false;
    }

    public static ItemGridElement Create(float size)
    {
        var reward = UIReward.Create(size - 8, false);
        var fade = new OpacityFadeIn { fadeTime = 0.2f };
        reward.owner.Add(fade);
        var button = new Button();
        var made = new ItemGridElement
        {
            reward = reward,
            button = button,
            fade = fade,
        };
        _ = new SceneObject("Item", Skin.Middle(size, size), button, new GenericButtonSFX(GenericButtonSfxEnum.Open), made)
        {
            new SceneObject("Place", RectTransform.Fill(4, 4, 4, 4), new Piece("panel-dusk") { color = Color.White.WithAlpha(0.45f) }),
            reward.owner,
        };
        return made;
    }
}

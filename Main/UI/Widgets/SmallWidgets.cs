using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// An item's picture that tells on request what it is.
public class ItemIcon : Component, IToolTipHandler
{
    public LoadedImage? icon;
    ItemData? item;

    public void Init(ItemData? item)
    {
        this.item = item;
        if (icon == null)
            return;
        owner.SetActive(item != null);
        if (item != null)
            icon.LoadIcon(item.iconRef);
    }

    AssetReference? IToolTipHandler.Icon => item?.iconRef;
    string IToolTipHandler.NameKey => item?.nameLoca ?? "";
    string IToolTipHandler.DescKey => item?.descriptionLoca ?? "";
    RectTransform IToolTipHandler.IconTransform => owner.rect!;
    bool IToolTipHandler.ToolTipCondition => item != null;
    bool IToolTipHandler.HasOutline => item?.IconHasOutline() == true;
    Rarity IToolTipHandler.Rarity => item?.Rarity ?? Rarity.COMMON;
}

/// A thing with a few words before it, such as what something else is worth.
public sealed class TextIcon : Component
{
    public required LoadedImage icon;
    public required Label text;

    public void Init(ItemData? item, string words)
    {
        icon.LoadIcon(item?.GetIcon());
        text.text = words;
    }

    public static SceneObject Create(RectTransform rect, Label words, out TextIcon made)
    {
        words.wrap = false;
        var picture = LoadedImage.Create(Skin.Middle(rect.sizeDelta.Y, rect.sizeDelta.Y), out var icon);
        return new(
            "Text and icon",
            rect,
            made = new() { icon = icon, text = words },
            new Row { spacing = 10, childAlignment = Anchor.MiddleLeft }
        )
        {
            new SceneObject("Text", Skin.Middle(100, rect.sizeDelta.Y), words),
            picture,
        };
    }
}

/// A line that is there only while it has something to say.
public sealed class UiStrip : Component
{
    public string key = "";
    public required Label text;

    public void Init(params string[] inputs)
    {
        text.text = key.Length > 0 ? TextProvider.GetText(key, inputs) : "";
        owner.SetActive(text.text.Length > 0);
    }

    public void Reset(string newKey, params string[] inputs)
    {
        key = newKey;
        Init(inputs);
    }
}

/// A small menu beside what was pressed. It opens towards the middle of the screen.
public sealed class FloatingMenu : Component
{
    static FloatingMenu? opened;

    public required SceneObject container;
    Action? closeCallback;

    /// The way back closes it before anything else. False when none is open.
    public static bool GoBack()
    {
        if (opened is not { IsRunning: true } menu)
            return false;
        menu.Close();
        return true;
    }

    public void Open(Vector2 press, Vector2 target, Action? callback = null)
    {
        opened = this;
        closeCallback = callback;
        container.rect!.pivot = new(press.X > Screen.Size.X / 2 ? 1 : 0, press.Y > Screen.Size.Y / 2 ? 1 : 0);
        container.position = new(target, 0);
        owner.SetActive(true);
    }

    public void Close()
    {
        owner.SetActive(false);
        closeCallback?.Invoke();
    }
}

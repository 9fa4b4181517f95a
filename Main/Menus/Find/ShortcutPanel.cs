using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

public enum ShortcutEnum
{
    Achievement,
    Battle,
    Shop,
    Section,
    Event,
}

/// A place where the item can be obtained. Each kind of place derives from this class and adds its button.
public abstract class ShortcutPanel(FindShortcutMenu menu) : Component
{
    protected const float width = 1060;
    protected const float height = 160;

    protected FindShortcutMenu Menu => menu;

    public abstract ShortcutEnum Kind { get; }

    protected abstract string Title { get; }
    protected abstract string Name { get; }
    protected virtual AssetReference? Picture => null;

    /// The banner of a battle's region, if it has one.
    protected static AssetReference? BannerOf(BattleData? battle) =>
        battle == null ? null : GameDataManager.Current?.registryRegionData.Find(battle.regionDataId)?.regionBannerReference;

    /// The position of the buttons.
    protected static RectTransform ButtonPlace => RectTransform.At(Anchor.MiddleRight, -26, 2, 300, 108);

    protected static SceneObject GoButton(Action press) => Skin.Button("ACHIEVEMENT_SHORCUT", Tone.Blue, press, ButtonPlace, 48);

    /// The picture at the left.
    protected virtual SceneObject Drawing()
    {
        var icon = LoadedImage.Create(Skin.Middle(124, 124), out var picture);
        picture.LoadIcon(Picture);
        return icon;
    }

    /// What the player is looking for, over the picture.
    protected SceneObject Sought()
    {
        var icon = LoadedImage.Create(Skin.At(88, 84, 66, 66));
        icon.LoadIcon(Menu.Data.icon);
        return icon.owner;
    }

    /// Adds the button and other parts of this kind of place.
    protected abstract IEnumerable<SceneObject> Parts();

    /// Updates whether the place is still open.
    public virtual void RefreshDisplay() { }

    protected override void OnEnable() => RefreshDisplay();

    public SceneObject Build()
    {
        // Events have a second button.
        var room = Kind == ShortcutEnum.Event ? 430 : 530;
        SceneObject panel = new("Shortcut", Skin.Middle(width, height), new Piece("panel-paper"))
        {
            Skin.Art("warm-glow", Skin.At(2, -2, 156, 156)),
            new SceneObject("Drawing", Skin.At(80, 76, 0, 0)) { Drawing() },
            Skin.Text(Skin.Sentence(Title, 28, align: HorizontalAlignment.Left), Skin.At(172, 20, 520, 36)),
            Skin.Text(Skin.Print(Name, 42, smallest: 24, align: HorizontalAlignment.Left), Skin.At(172, 52, room, 62)),
        };
        panel.With([.. Parts()]).Add(this);
        return panel;
    }
}

/// A battle that is still locked.
public static class ShortcutLockedPanel
{
    public static SceneObject Create(BattleData battle)
    {
        var mode = TextProvider.GetText("GAMEMODE_" + battle.mode);
        return new("Locked", Skin.Middle(1060, 160), new Piece("panel-dusk"))
        {
            Skin.Art("sign-lock", Skin.At(42, 36, 76, 84)),
            Skin.Text(Skin.Words(mode, 30, align: HorizontalAlignment.Left), Skin.At(172, 26, 850, 40)),
            Skin.Text(
                Skin.Words(
                    TextProvider.GetText("FIND_SHARD_UNLOCK", mode, battle.GetNodeText()),
                    36,
                    smallest: 24,
                    align: HorizontalAlignment.Left
                ),
                Skin.At(172, 66, 850, 60)
            ),
        };
    }
}

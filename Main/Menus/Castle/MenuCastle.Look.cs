/*
 * Builds the castle screen and plays its two effects, the roof sign with falling stars and the
 * flash of a blessing. Create puts the map's component on the root, then adds the shared furniture
 * and last the roof. Furniture and Roof are protected, so that derived screens can build their own
 * tree from the same pieces.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

public partial class MenuCastle
{
    /// Says that the last floor is done.
    public readonly SceneObject roof = new(
        "Roof",
        RectTransform.At(Anchor.LowerCenter, 60, 32, 700, 92),
        new Piece("panel-glass") { raycastTarget = false }
    )
    {
        Active = false,
    };

    /// The last floor is done.
    public void ShowRoof()
    {
        // The sign's active state doubles as the memory that it has been shown. Without this check
        // each call would add another shower of stars.
        if (roof.Active)
            return;
        roof.Active = true;
        var stars = Falling.Create("star", 50, 16, 40);
        owner.Add(stars);
        // First among the siblings, so the stars are drawn behind the buttons and the sign.
        stars.SiblingIndex = 0;
    }

    /// A flash after the choice of a blessing.
    readonly CanvasGroup blessingFx = new() { blocksRaycasts = false };

    [Template("menu/CASTLE")]
    static SceneObject Create()
    {
        var menu = new MenuCastle();
        return new SceneObject("Castle", RectTransform.Fill(), menu, menu.mapUi).With(menu.Furniture()).With(menu.Roof("CASTLE_ROOF"));
    }

    protected SceneObject Roof(string text) =>
        roof.With(Skin.Text(Skin.Words("", 34, smallest: 22), RectTransform.Fill(28, 28, 6, 8), text));

    /// The parts that all screens of castles share: the flash of a blessing, and the buttons for blessings and tea.
    protected SceneObject[] Furniture()
    {
        // Any missing link, such as no current castle or a castle without a potion, gives null,
        // and the tea button then gets an empty name.
        var potion = GameDataManager
            .Current?.registryCastleData.Find(UserInfo.Get().CastleHistoryManager.currentCastleId)
            ?.regenUnitsItemData;
        return
        [
            new SceneObject("Blessing", Skin.Middle(1100, 1100), blessingFx)
            {
                new SceneObject("Rays", RectTransform.Fill(), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
                Skin.Art("warm-glow", Skin.Middle(800, 800)),
            }.Hidden(),
            Skin.Art("vignette", RectTransform.Fill()),
            Skin.Tile("items/Blessing", "CASTLE_BLESSINGS", OnBlessingInventoryButton, Skin.AtBottom(24, 20, 136, 116)),
            Skin.Tile("castle-tea", potion?.nameLoca ?? "", OnPotionButton, Skin.AtBottom(176, 20, 136, 116)).Called(ScreenPart.TeaButton),
        ];
    }

    public void AppearBlessingFx()
    {
        SoundAssets.Play("blessing");
        blessingFx.owner.Active = true;
        // The sine makes the flash rise and fade in one go: alpha is 0 at the start, 1 at the
        // middle and 0 at the end of the 1.4 seconds. The scale meanwhile grows from 0.5 to 1.1,
        // quickly at first. At the end the node is switched off again.
        new Tween(this, 0, 1, 1.4f, share =>
        {
            blessingFx.alpha = MathF.Sin(share * MathF.PI);
            blessingFx.owner.localScale = new(0.5f + 0.6f * Ease.OutCubic(share));
        }) { completed = () => blessingFx.owner.Active = false };
    }
}

using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

public partial class MenuCastle
{
    [Template("menu/CASTLE")]
    static SceneObject Create()
    {
        var map = new CastleMapUi();
        var menu = new MenuCastle { mapUi = map };
        menu.roof = new("Roof", RectTransform.At(Anchor.LowerCenter, 60, 32, 700, 92), new Piece("panel-glass") { raycastTarget = false })
        {
            Skin.Text(Skin.Words("", 34, smallest: 22), RectTransform.Fill(28, 28, 6, 8), "CASTLE_ROOF"),
        };
        menu.roof.SetActive(false);
        return new SceneObject("Castle", RectTransform.Fill(), menu, map).With(Furniture(menu)).With(menu.roof);
    }

    /// What every screen with a castle behind it has: the two tiles at the lower left, and the light of a blessing.
    protected static SceneObject[] Furniture(MenuCastle menu)
    {
        menu.blessingFx = new SceneObject("Blessing", Skin.Middle(1100, 1100), new CanvasGroup { blocksRaycasts = false })
        {
            new SceneObject("Rays", RectTransform.Fill(), new Piece("rays") { raycastTarget = false }, new SlowTurn()),
            Skin.Art("warm-glow", Skin.Middle(800, 800)),
        };
        menu.blessingFx.SetActive(false);
        var potion = GameDataManager
            .Current?.registryCastleData.Find(UserInfo.Get().CastleHistoryManager.currentCastleId)
            ?.GetRegenItemData();
        return
        [
            menu.blessingFx,
            Skin.Art("vignette", RectTransform.Fill()),
            Skin.Tile("items/Blessing", "CASTLE_BLESSINGS", menu.OnBlessingInventoryButton, Skin.AtBottom(24, 20, 136, 116)),
            Skin.Tile("castle-tea", potion?.nameLoca ?? "", () => menu.OnPotionButton(false), Skin.AtBottom(176, 20, 136, 116))
                .Called(ScreenPart.TeaButton),
        ];
    }

    public void AppearBlessingFx()
    {
        if (blessingFx?.Get<CanvasGroup>() is not { } light)
            return;
        SoundAssets.Play("blessing");
        blessingFx.SetActive(true);
        new Tween(this, 0, 1, 1.4f, share =>
        {
            light.alpha = MathF.Sin(share * MathF.PI);
            blessingFx.localScale = new(0.5f + 0.6f * Ease.OutCubic(share));
        }) { completed = () => blessingFx.SetActive(false) };
    }
}

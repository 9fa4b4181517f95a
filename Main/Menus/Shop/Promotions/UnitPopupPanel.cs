/*
 * Presents one hero with name, title, text, traits and rarity and, for a scheduled promotion, the
 * time left. The constructor builds the window once and Display refills it for each hero, so what
 * the previous hero left behind, such as pips and a running timer, has to be removed there.
 * Display stores the promotion for the callbacks that run later: RefreshTimer reads the schedule
 * from it, and OnMoreInfos the hero to open. Both buttons leave the page through the popup, which
 * handles marking it as seen.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

/// A page that promotes a hero.
public sealed class UnitPopupPanel : Component
{
    readonly PopupPromo popup;
    /// <summary>
    /// Has to exist before the constructor body runs, which puts the picture's viewer into it while
    /// the window is built.
    /// </summary>
    readonly UnitViewerSimple unitViewer = new();
    readonly SceneObject rarityPips = new("Rarity", Skin.At(760, 40, 560, 56), new Row { childAlignment = Anchor.MiddleLeft });
    readonly Label unitName = Skin.Print("", 104, wrap: false, smallest: 50, align: HorizontalAlignment.Left);
    readonly Label title = Skin.Print("", 38, Color.Hex("#C9457C"), wrap: false, smallest: 24, align: HorizontalAlignment.Left);
    readonly ClassTraitList signs = ClassTraitList.Create(Skin.At(766, 268, 560, 56), 44, true, onPaper: true);
    readonly Label desc = Skin.Sentence("", 29, smallest: 20, align: HorizontalAlignment.Left);
    readonly UiTimer timer;
    UnitPromoPopupData? promoData;

    public UnitPopupPanel(PopupPromo popup)
    {
        this.popup = popup;
        var time = Skin.Print("", 36, wrap: false, smallest: 22);
        var next = Skin.Button("BUTTON_CONTINUE", Tone.Green, () => popup.Next(), Skin.At(1030, 582, 284, 112), 46);
        next.Need<Button>().isMain = true;
        timer = new() { timerText = time, container = Skin.Recess("sign-clock", time, Skin.At(764, 484, 250, 68)) };
        new SceneObject("Hero", RectTransform.Fill())
        {
            Skin.Window("Window", Skin.Middle(1360, 740, 0, 20))
                .With(
                    new SceneObject("Theatre", Skin.At(18, 18, 704, 696), new RectMask())
                    {
                        Skin.Art("theatre", Skin.Middle(826, 696)),
                        Skin.Art("warm-glow", Skin.Middle(600, 600, 0, 40)),
                    },
                    new SceneObject("Edge", Skin.At(720, 18, 5, 696), new Image { color = Skin.Outline, raycastTarget = false }),
                    UnitViewerImage.Create(Skin.Middle(560, 540, -320, 30), out unitViewer.viewer),
                    rarityPips,
                    new SceneObject("Name", Skin.At(764, 88, 560, 120), unitName),
                    new SceneObject("Title", Skin.At(766, 204, 560, 50), title),
                    signs.owner,
                    new SceneObject("Text", Skin.At(766, 336, 560, 140), desc),
                    timer.container,
                    Skin.Button("BUTTON_MORE", Tone.Blue, OnMoreInfos, Skin.At(764, 582, 252, 112), 46),
                    next
                ),
        }.Add(this);
    }

    public void Display(UnitPromoPopupData promo)
    {
        promoData = promo;
        unitName.text = TextProvider.GetText(promo.unit.firstNameLoca);
        title.text = TextProvider.GetText(promo.unit.titleLoca);
        desc.text = TextProvider.GetText(promo.desc);
        signs.Set(promo.unit, -1, -1);
        foreach (var pip in rarityPips.Children.ToList())
            pip.Destroy();
        // The count is one more than the rarity's number: 0 gives one pip, 3 gives four.
        for (var rank = 0; rank <= (int)promo.unit.rarity; rank++)
            rarityPips.Add(Skin.Art("rarity-pip", Skin.Middle(52, 52)));
        unitViewer.Init(promo.unit, null, 1, promo.unit.unitDetailScaleModifier, 0, true);
        // Needs the Init above, as Viewer is used here without a null check.
        unitViewer.Viewer!.SetOnClickCallback(_ => unitViewer.Viewer.TriggerAnimator("HitSmall"));
        // The timer of the hero shown before may still be repeating; without this it would run on,
        // even for a hero without a schedule.
        Cancel(RefreshTimer);
        timer.container!.Active = promo.GetScheduler() != null;
        if (promo.GetScheduler() == null)
            return;
        // Called once directly, so that the clock does not show an old text until the first
        // repeat. If the time is already over, the repeat started below cancels itself on its
        // first run.
        RefreshTimer();
        Repeat(RefreshTimer, 1, 1);
    }

    void RefreshTimer()
    {
        // Null when the schedule is gone or gives no remaining time; both show the expired text
        // and stop the repeat.
        var left = promoData?.GetScheduler()?.RemainingTime;
        timer.UpdateTimer(left ?? TextProvider.GetText("BLESSING_EXPIRED"));
        if (left == null)
            Cancel(RefreshTimer);
    }

    void OnMoreInfos()
    {
        if (promoData is not { unit: var unit })
            return;
        // Closing comes first because it may refresh the current menu to restore the header, which
        // must still be the menu below the popup. The remaining pages are dropped.
        popup.SeePopupAndClose();
        Navigation.OpenMenu(new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(unit), unit));
    }
}

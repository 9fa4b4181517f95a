/*
 * Leads to a shop section that sells the item, with a button that goes there. For a scheduled
 * section, Parts also creates a countdown, which runs while the panel is enabled and is fed from
 * the schedule of the shop.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// A section of the shop that sells the item.
public sealed class SectionShortcut(FindShortcutMenu menu, ShopShortcutData place) : ShortcutPanel(menu)
{
    public override ShortcutEnum Kind => ShortcutEnum.Section;
    protected override string Title => TextProvider.GetText("HOME_SHOP");
    /// <summary>
    /// A section without an offer name of its own shows its title.
    /// </summary>
    protected override string Name =>
        place.section.sectionOfferNameLoca.Length > 0 ? place.section.GetSectionOfferName() : TextProvider.GetText(place.section.title);
    protected override AssetReference Picture { get; } = new("menus/Shop");

    /// Whoever sells there, if the section shows somebody.
    protected override SceneObject Drawing() =>
        place.section.bannerSectionRef is { IsSet: true } keeper && Assets.IsKnown(keeper)
            ? Skin.Figure(keeper.Key.Split('/')[^1], Skin.Middle(0, 0, 0, 62), 0.42f)
            : base.Drawing();

    /// <summary>
    /// Stays null for a section without a schedule, and then no countdown is started.
    /// </summary>
    UiTimer? available;

    protected override IEnumerable<SceneObject> Parts()
    {
        if (place.displayShardOnBanner)
            yield return Sought();
        if (place.section.isScheduled)
        {
            var left = Skin.Sentence("", 26, align: HorizontalAlignment.Left);
            available = new() { timerText = left };
            yield return new("Time", Skin.At(172, 110, 400, 32), left, available);
        }
        yield return GoButton(place.Go);
    }

    /// <summary>
    /// Build calls Parts before it adds this component, so the timer already exists when the panel
    /// is enabled.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (available != null)
            Repeat(UpdateAvailableTime, 0, 1);
    }

    /// <summary>
    /// Stops the countdown on a hidden panel; OnEnable starts it again, beginning without a delay.
    /// </summary>
    protected override void OnDisable() => Cancel(UpdateAvailableTime);

    /// <summary>
    /// The schedule is looked up anew at each step, and a section no longer found there passes null
    /// as its remaining time.
    /// </summary>
    void UpdateAvailableTime() => available!.UpdateTimer(ShopManager.instance.GetShopScheduled(place.section.internalId)?.RemainingTime);
}

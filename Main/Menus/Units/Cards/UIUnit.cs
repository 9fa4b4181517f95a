using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// Lets lessons point at a hero in a list.
public interface IUnitList
{
    Button? GetUnitButton(PlayableUnitData unitData);
}

/// The base of all hero cards: face, power, stars and what a press does.
public abstract class UIUnit : Component
{
    protected readonly Image face;
    protected readonly LoadedImage icon;
    protected readonly Label strength;
    protected readonly ModifiedStat power;
    protected readonly OpacityFadeIn opacity = new() { fadeTime = 0.2f };
    protected readonly MultiStateUI multiState = new();
    protected readonly UIStarContainer? stars;

    protected PlayableUnitConfig? config;
    protected PlayableUnitData? data;
    protected UnitItemUtils? utils;
    Action? onClick;

    public PlayableUnitConfig? UnitConfig => config;
    public PlayableUnitData? UnitData => data;

    protected UIUnit(Image face, Label strength, UIStarContainer? stars = null)
    {
        this.face = face;
        this.strength = strength;
        this.stars = stars;
        icon = new() { icon = face };
        power = ModifiedStat.Of(strength);
    }

    /// Also true when there is no picture to load.
    public bool IsLoaded => icon.IsLoaded || icon.Last == null;

    /// The picture in the size of the card.
    protected virtual AssetReference? Face => data?.icon;

    protected void InitBase(PlayableUnitConfig? unitConfig, PlayableUnitData? unitData, Action? click)
    {
        config = unitConfig;
        data = unitData;
        onClick = click;
        NullCheck.SetActive(icon.icon, data != null);
        if (data != null)
            icon.LoadIcon(Face);
        utils = data == null ? null : new(data, config);
        if (config == null)
            return;
        ShowPower();
        stars?.Init();
        stars?.SetStarLevel(utils!.stars);
    }

    protected void ShowPower() => power.Set(TextProvider.BigNumbers(config!.GetPower()), config.IsLinkedLvl);

    public virtual void Show(bool fade)
    {
        if (fade)
            opacity.StartFade();
    }

    public void OnClick() => onClick?.Invoke();

    /// The frame of a card, in the colour of the hero's rarity.
    internal static string FrameOf(Rarity rarity) => rarity == Rarity.MYTHIC ? "card-legendary" : UIRarity.FrameOf(rarity);
}

using Tarnwick.Engine;

namespace Tarnwick.Records;

/// Introduces a hero. It is shown before all offers, and only once.
public sealed class UnitPromoPopupData : PromoPopupData
{
    [Key("hero")]
    public PlayableUnitData unit = null!;
    public string desc = "";

    public override int Prio => prio + 1000;
    public override PromoType Type => PromoType.Unit;
    public override int DisplayedInc => 0;

    public override void OnSeen() => ShopFacts.Current.SetOneTimePopupSeen(this);

    public override bool IsAvailable() => condition.IsValidated(id) && !IsOnCD() && !ShopFacts.Current.PopupSeen(this);
}

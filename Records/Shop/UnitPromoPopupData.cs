using Tarnwick.Engine;

namespace Tarnwick.Records;

/// Presents a hero. It comes before every offer, and once.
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

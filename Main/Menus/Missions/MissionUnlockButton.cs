/*
 * Picks one of several looks for an unlock offer, from whether it is hidden, owned or for sale,
 * and lets a caller force the locked look afterwards.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// The button that sells the offer that unlocks a mission list.
public class MissionUnlockButton : MultiStateButton
{
    /// By <see cref="MultiStateButton.CommonState"/>.
    public required ButtonState[] states;

    void ChangeState(CommonState state) => ChangeState(states[(int)state]);

    /// <summary>
    /// The tests run in order, so hidden wins over unlocked, and a missing offer ends as LOCKED.
    /// </summary>
    public void Init(ShopData? shopData, bool hidden, bool unlocked) =>
        ChangeState(
            hidden ? CommonState.HIDDEN
            : unlocked ? CommonState.OWNED
            : shopData != null && CanBeBought(shopData) ? CommonState.BASIC
            : CommonState.LOCKED
        );

    /// <summary>
    /// A scheduled offer whose schedule isn't found can't be bought, because a null result is not
    /// equal to true.
    /// </summary>
    static bool CanBeBought(ShopData offer) =>
        (!offer.IsIAP || ShopManager.instance.IsIAPActive(offer))
        && (!offer.IsScheduled || ShopManager.instance.GetShopScheduled(offer.SchedulerId)?.IsActiveAndRunning() == true);

    public void ForceLocked() => ChangeState(CommonState.LOCKED);
}

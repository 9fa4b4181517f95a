using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

/// A step of a pass: below it the reward for everybody, above it that of the ticket.
public sealed partial class SeasonStep : StripStep
{
    /// The states to show once the lock has fallen.
    public (UIMissionInfo? Free, UIMissionInfo? Premium) Pending { get; set; }

    public void SecondInit(UIMissionInfo freeInfo, UIMissionInfo premiumInfo)
    {
        free.Init(freeInfo, false);
        premium.Init(premiumInfo, false);
        ((Piece)face).Name = freeInfo.Completed ? "milestone" : "milestone-off";
    }

    /// The look depends on the mission, not on the state of the strip.
    protected override void Show(StepState state) { }

    public void ApplyPending()
    {
        if (Pending.Free is { } freeInfo)
            free.Init(freeInfo, false);
        if (Pending.Premium is { } premiumInfo)
            premium.Init(premiumInfo, false);
        Pending = default;
    }

    public void StartAnim()
    {
        ApplyPending();
        padlock.Active = true;
        flash.owner.Active = true;
        new Tween(this, 0.8f, 0, 0.25f, light => flash.color = Skin.Cream.WithAlpha(light))
        {
            completed = () => flash.owner.Active = false,
        };
        var start = padlock.rect!.anchoredPosition;
        new Tween(this, 0, 1, 0.5f, share =>
        {
            padlock.localRotation = -80 * share;
            padlock.rect.anchoredPosition = start with { Y = start.Y - 300 * share * share };
        })
        {
            completed = () =>
            {
                padlock.Active = false;
                (padlock.rect.anchoredPosition, padlock.localRotation) = (start, 0);
            },
        };
    }
}

using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The animation of a window that opens.
public sealed class WindowMotion : Component
{
    protected override void OnStart() =>
        new Tween(this, 0.8f, 1, 0.26f, s => owner.localScale = new(s)) { ease = Ease.OutBack, unscaled = true };
}

/// Opens things in a list one after the other. <paramref name="place"/> is the index.
public sealed class ComesInTurn(int place) : Component
{
    const float apart = 0.06f;

    protected override void OnStart()
    {
        owner.localScale = new(0);
        StartRoutine(Come());
    }

    IEnumerator Come()
    {
        yield return Wait.Seconds(place * apart);
        _ = new Tween(this, 0.6f, 1, 0.25f, s => owner.localScale = new(s)) { ease = Ease.OutBack, unscaled = true };
    }
}

using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A window swings open.
public sealed class WindowMotion : Component
{
    protected override void OnStart() =>
        new Tween(this, 0.8f, 1, 0.26f, s => owner.localScale = new(s)) { ease = Ease.OutBack, unscaled = true };
}

/// Things that lie side by side swing open one after the other. <paramref name="place"/> counts them from 0.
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

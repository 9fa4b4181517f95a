/*
 * Darkens a button and shows a padlock on it while its battle is locked. Show sets the state at
 * once, and Open plays the unlocking and then calls back.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home;

/// The shade with a padlock that lies over a button until a battle unlocks it.
public sealed class LockedShade : Component
{
    const float durationOfAnimation = 1;

    readonly CanvasGroup shade = new() { blocksRaycasts = false };
    readonly SceneObject padlock;

    public LockedShade(RectTransform rect, RectTransform lockRect)
    {
        padlock = Skin.Art("sign-lock", lockRect);
        new SceneObject("Shade", rect, shade, this) { Skin.Art("skill-shade", RectTransform.Fill()), padlock };
    }

    public void Show(bool isDark, bool isLocked)
    {
        owner.Active = isDark;
        padlock.Active = isLocked;
        // Open leaves the shade at 0, so it has to be made visible again.
        shade.alpha = 1;
    }

    /// The padlock shakes and falls off.
    public void Open(Action opened)
    {
        SoundAssets.Play("crown");
        // left runs from 1 to 0. The shade stays full down to 0.5 and then fades: at 0.25 its
        // alpha is 0.5 and the padlock's scale 1.3.
        new Tween(this, 1, 0, durationOfAnimation, left =>
        {
            padlock.localRotation = MathF.Sin(left * 40) * 16 * left;
            padlock.localScale = new(1 + 0.4f * (1 - left));
            shade.alpha = Math.Min(1, left * 2);
        }) { completed = opened };
    }
}

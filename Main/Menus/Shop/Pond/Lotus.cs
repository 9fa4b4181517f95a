using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// A flower of the pond: first a bud whose light shows the rarity of its reward, then petals around the reward.
/// The object's position is the point where the flower stands on the water.
public sealed class Lotus : Component
{
    const float swells = 0.2f;
    const float opens = 0.35f;
    const float rises = 0.25f;

    /// The light on the water, by <see cref="Rarity"/>.
    public static readonly Color[] lights =
    [
        Color.Hex("#A9B4C6"),
        Color.Hex("#5DBB63"),
        Color.Hex("#4C9BF5"),
        Color.Hex("#A65BEA"),
        Color.Hex("#FFB52E"),
    ];

    const float budHeight = 74;

    readonly SceneObject bud = Skin.Art("lotus-closed", Skin.Middle(168, 168, 0, -budHeight));
    readonly SceneObject petals;
    readonly SceneObject glow = Skin.Art("warm-glow", Skin.Middle(280, 280, 0, -80)).Hidden();
    readonly SceneObject rays = Skin.Art("rays", Skin.Middle(620, 620, 0, -90), new SlowTurn()).Hidden();
    readonly Piece light = new("flower-light") { raycastTarget = false };

    /// Holds the reward, between the back and the front petals.
    public readonly SceneObject secret = new("Secret", Skin.Middle(200, 200, 0, -104));

    readonly float moment = Dice.Any.Between(0, 2.4f);
    Rarity rarity;

    public Lotus(RectTransform place)
    {
        petals = new SceneObject("Petals", Skin.Middle(252, 252))
        {
            Skin.Art("lotus-back", Skin.Middle(252, 185, 0, -68)),
            secret,
            Skin.Art("lotus-front", Skin.Middle(252, 185, 0, -52)),
        }.Hidden();
        new SceneObject("Lotus", place)
        {
            rays,
            new SceneObject("Light", Skin.Middle(300, 131), light),
            Skin.Art("lily-pad", Skin.Middle(224, 87, 0, -3)),
            glow,
            bud,
            petals,
        }.Add(this);
    }

    public void SetRarity(Rarity value)
    {
        rarity = value;
        light.color = lights[(int)value];
    }

    /// Changes the kind of flower; <paramref name="bud"/> is the picture of its bud.
    public void Grow(AssetReference? bud)
    {
        if (bud?.Key is not { Length: > 0 } key)
            return;
        this.bud.Need<Piece>().Name = key;
        petals.Children[0].Need<Piece>().Name = PetalsOf(key, "back");
        petals.Children[^1].Need<Piece>().Name = PetalsOf(key, "front");
    }

    /// The picture of the petals behind ("back") or before ("front") the reward.
    public static string PetalsOf(string bud, string side) => bud.Replace("closed", side);

    /// Each flower bobs with a phase of its own.
    protected override void OnFrame()
    {
        var rise = 4 * MathF.Sin(((float)Clock.UnscaledNow + moment) * MathF.Tau / 2.4f);
        bud.rect!.anchoredPosition = bud.rect.anchoredPosition with { Y = budHeight + rise };
        petals.rect!.anchoredPosition = petals.rect.anchoredPosition with { Y = rise };
    }

    /// The bud swells and the petals open. <see cref="Reveal"/> comes next.
    public IEnumerator Open()
    {
        yield return Grow(bud, 1, 1.12f, swells, Ease.OutSine);
        bud.Active = false;
        petals.Active = true;
        glow.Active = true;
        rays.Active = rarity >= Rarity.LEGENDARY;
        _ = new Tween(this, 1, 0, opens * 3, alpha => glow.Need<Piece>().color = Color.White.WithAlpha(alpha)) { unscaled = true };
        yield return Grow(petals, 0.6f, 1, opens, Ease.OutBack);
    }

    Tween Grow(SceneObject what, float from, float to, float seconds, Func<float, float> ease) =>
        new(this, from, to, seconds, size => what.localScale = new(size)) { ease = ease, unscaled = true };

    /// The reward rises between the petals.
    public void Reveal(SceneObject content)
    {
        content.Active = true;
        _ = new Tween(this, 0, 1, rises, share =>
        {
            content.rect!.anchoredPosition = content.rect.anchoredPosition with { Y = -40 * (1 - share) };
            content.localScale = new(0.7f + 0.3f * share);
        }) { ease = Ease.OutBack, unscaled = true };
    }
}

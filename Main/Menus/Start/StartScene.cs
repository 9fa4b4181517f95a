using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Start;

/// The lake, the castle at the end of the road, and the name of the game above.
static class StartScene
{
    public static IEnumerable<SceneObject> Create()
    {
        yield return SceneParts.Landscape("stages/shore");
        yield return Greeter.Create("tilda", 296, 848);
        yield return Greeter.Create("thimble", 418, 864);
        yield return Greeter.Create("wren", 534, 872);

        var menus = SceneParts.Screens(out var containers);
        var start = MenuStart.Create();
        containers.menus.Add(start.owner);
        yield return menus;
        yield return new(
            "Gate",
            new ServerListManager { objectsToDisplayWhenServerIsReady = [start.tapToStartObject, start.settingsButton, start.forGuests] }
        );
    }
}

/// Covers the start screen until its landscape and figures are loaded.
sealed class Dawn : Component
{
    const float time = 0.5f;
    const float patience = 3;

    /// Also begins again when the player returns from settings that were opened in the dark.
    protected override void OnEnable() => StartRoutine(Rise());

    IEnumerator Rise()
    {
        var latest = Clock.UnscaledNow + patience;
        yield return Wait.For(() =>
            !LandscapeView.IsLoading && World.All<LoadedSkeleton>().All(l => l.IsThere) || Clock.UnscaledNow > latest
        );
        // The pictures are drawn one frame later.
        yield return Wait.Seconds(0.1f);
        // From now on the title is visible, unless a curtain still covers it.
        Picture.IsCovered &= SceneFieldManager.instance.IsFadingInOrActive;
        _ = new Tween(this, 1, 0, time, alpha => Get<Image>()!.color = Skin.Night.WithAlpha(alpha))
        {
            completed = () => owner.Active = false,
        };
    }

    public static SceneObject Create() =>
        new("Night", RectTransform.Fill(-40, -40, -40, -40), new Image { color = Skin.Night, raycastTarget = false }, new Dawn());
}

/// A hero on the start screen, who sometimes plays another animation.
public sealed class Greeter : Component
{
    const float size = 0.0085f;

    LoadedSkeleton Figure => Get<LoadedSkeleton>()!;

    protected override void OnStart()
    {
        Figure.PlayOutOfStep("Idle");
        Delay(Move, Dice.Any.Between(4, 12));
    }

    void Rest()
    {
        Figure.Play("Idle", true);
        Delay(Move, Dice.Any.Between(4, 12));
    }

    void Move() => Figure.Play("Idle Variant", then: Rest);

    /// The place of the feet is measured from the upper left corner of a picture of 1600 by 900.
    public static SceneObject Create(string who, float x, float y) =>
        new(who, new SkeletonRenderer { scale = size }, new LoadedSkeleton("figures/" + who), new Greeter())
        {
            localPosition = new((x - 800) / 100, (450 - y) / 100, -1),
        };
}

using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The castle on its hill in the first region. Its windows are lit while the player's visit lasts. A lesson shows how it opens.
public sealed class MapCastle : TutorialScriptHolder
{
    public const string SkeletonCastle = nameof(ScreenPart.SkeletonCastle);

    /// Of the figure, in points.
    const float height = 300;
    const float seconds = 2.6f;

    readonly LoadedSkeleton figure = new("things/castle");

    MapCastle() =>
        changes = () =>
        {
            Navigation.GetCurrentMenu<Homepage>()?.ScrollMapTo(SkeletonCastle);
            Homepage.SetCastleAnimationOpen();
        };

    public override float TimeToWait => seconds;

    protected override void OnEnable()
    {
        var visit = UserInfo.Get().CastleHistoryManager.GetAccountCastle(GameDataManager.Current!.castleId);
        figure.Play(visit?.IsActiveAndRunning() == true ? "idle_open" : "idle_close", true);
    }

    public void Close() => figure.Play("idle_close", true);

    public void Open() => figure.Play("open", then: () => figure.Play("idle_open", true));

    public static SceneObject Create(float size)
    {
        var castle = new MapCastle();
        return new SceneObject(SkeletonCastle, new SkeletonRenderer(), castle.figure, castle) { localScale = new(size / height) };
    }
}

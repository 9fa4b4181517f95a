/*
 * Builds the menu that shows the little games as open or locked tiles, and counts the games marked
 * as new for a badge. Create makes the menu object, and enabling it calls Redraw, which fills the
 * scroll list once game data is present and then leaves the tiles alone. The menu and the badge
 * both refresh a game's status in the user's MinigameStatusManager before relying on it. Drawing a
 * new game also sets its stored status to unlocked, so the menu changes what the badge counts.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Minigames;

/// The list of all little games. Locked ones say what unlocks them.
public sealed class MinigameList : BaseMenu
{
    readonly ScrollView list = Skin.Scroll(
        RectTransform.Fill(0, 0, 112, 0),
        false,
        new GridLayout
        {
            cellSize = new(504, 424),
            spacing = new(20, 24),
            padding = new(24, 24, 12, 24),
            childAlignment = Anchor.UpperCenter,
        }
    );

    readonly List<MinigameUnlockUIItem> minigameUnlockItemList = [];
    bool needsRedraw = true;

    MinigameList() =>
        headers = [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];

    /// <summary>
    /// Locked games are not in this list, so their tiles never delay the menu. An empty list counts
    /// as ready.
    /// </summary>
    public override bool IsReadyForDisplay => minigameUnlockItemList.TrueForAll(i => i.IsMinigameImageLoaded);

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("MINIGAME_TITLE"));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Redraw();
    }

    /// In the order of the content; games without a place there follow.
    void Redraw()
    {
        // Without game data the flag stays set, so the next enabling tries again.
        if (!needsRedraw || GameDataManager.Current is not { } content)
            return;
        needsRedraw = false;
        var all = content.GetMinigameDataList().Values;
        // Intersect keeps the configured order and drops entries that are not among the games;
        // Union appends the remaining games without repeats. The order C, A, X with the games A,
        // B, C gives C, A, B.
        foreach (var minigame in (content.minigameOrder?.minigameOrderedList ?? []).Intersect(all).Union(all))
            RedrawMinigame(minigame, UserInfo.Get().MinigameStatusManager);
    }

    void RedrawMinigame(MinigameData minigame, MinigameStatusManager statuses)
    {
        var status = statuses.Refresh(minigame);
        if (status == MinigameStatuses.LOCKED)
        {
            list.content.owner.Add(MinigameLockUIItem.Create(minigame));
            return;
        }
        // The tile gets the status read above, so it is still built as NEW although the stored
        // status changes below.
        var item = new MinigameUnlockUIItem(minigame, status);
        list.content.owner.Add(item.owner);
        minigameUnlockItemList.Add(item);
        if (status != MinigameStatuses.NEW)
            return;
        // A game is marked as new only once.
        statuses.SetStatus(minigame.internalId, MinigameStatuses.UNLOCKED);
        UserHelper.SetMinigameSeen(minigame.internalId);
    }

    [Template("menu/MINIGAME_LIST")]
    static SceneObject Create()
    {
        var menu = new MinigameList();
        return new("LittleGames", RectTransform.Fill(), menu)
        {
            Skin.Ground("night-sky", true),
            Cloud(-520),
            Cloud(0),
            Cloud(520),
            Skin.Figure("tuft", RectTransform.At(Anchor.LowerCenter, -520, 72, 0, 0), 1.25f),
            Skin.Figure("cinderjaw", RectTransform.At(Anchor.LowerCenter, 0, 72, 0, 0), 1.2f),
            Skin.Figure("dimity", RectTransform.At(Anchor.LowerCenter, 520, 72, 0, 0), 1.05f, true),
            menu.list.owner,
        };
    }

    static SceneObject Cloud(float x) => Skin.Art("cloud-stand", RectTransform.At(Anchor.LowerCenter, x, -4, 360, 120));
}

/// Counts the games that are marked as new.
public sealed class MinigameBadgeUpdater : BadgeUpdaterBase
{
    public override int ComputeValue()
    {
        var statuses = UserInfo.Get().MinigameStatusManager;
        // The refresh has to come before the count, which is taken from the stored statuses.
        foreach (var minigame in GameDataManager.Current?.GetMinigameDataList().Values ?? [])
            statuses.Refresh(minigame);
        return statuses.GetNewCount();
    }
}

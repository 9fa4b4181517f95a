/*
 * Offers the ticket of a pass with its price, the time left and two rows of rewards: those for
 * steps already reached, and those still to come. Create builds the window with empty rows, and
 * Init fills them from a SeasonPurchaseData. The caller has already sorted and added up the
 * rewards, so the popup only displays them. The ticket picture at the end is shared with the panel
 * of the pass.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// Sells the ticket of a pass, and shows which rewards come at once and which later.
public sealed class SeasonPassPurchasePopup : PurchasePopupBase
{
    /// <summary>
    /// Slightly less than the 780 of the place that holds the rewards in Row.
    /// </summary>
    const float rowWidth = 770;
    const float spacing = 12;

    readonly Label name = Skin.Print("", 50, smallest: 26);
    /// <summary>
    /// Init puts the name of the points into this text.
    /// </summary>
    readonly UiStrip loca = new() { key = "PASS_WITH_POINTS", text = Skin.Sentence("", 30, smallest: 20, align: HorizontalAlignment.Left) };
    readonly SceneObject immediateContainer = Rewards();
    readonly SceneObject incomingContainer = Rewards();
    /// <summary>
    /// Both notes start 50 below the top of their row: the rows are at 136 and 348, the notes at
    /// 186 and 398. Moving a row means moving its note.
    /// </summary>
    readonly SceneObject nothingYet = Nothing(186, "PASS_NOTHING_YET");
    readonly SceneObject nothingMore = Nothing(398, "PASS_NOTHING_MORE");

    SeasonPassPurchasePopup()
        : base(
            Skin.At(410, 566, 400, 116),
            new MissionListTimer
            {
                timerText = Skin.Print("", 34, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
                container = new("Time", Skin.At(850, 594, 280, 56)),
            }
        ) { }

    /// <summary>
    /// Depends on the navigation data, so it has no value until the popup has received it.
    /// </summary>
    protected override ShopData shopData => ((SeasonPurchaseData)data!).shopData;

    public override void Init(NavigationLayerData navigationData)
    {
        // Runs first, because shopData below reads the stored data.
        base.Init(navigationData);
        var record = (SeasonPurchaseData)navigationData;
        name.text = TextProvider.GetText(shopData.nameLoca);
        loca.Init(record.locaInput);
        CreateRewards(record.immediate, immediateContainer);
        CreateRewards(record.incoming, incomingContainer);
        // The note takes the place of the rewards exactly when the row is empty.
        nothingYet.Active = record.immediate.Count == 0;
        nothingMore.Active = record.incoming.Count == 0;
        // The data names only the offer, so the pass is searched by it. First throws if no list
        // has this offer as its shortcut, so the popup can't be used for other offers.
        var list = GameDataManager.Current!.GetMissionListDataList().Values.First(l => l.shopUnlockShortcut == shopData);
        // A pass without an end has no time to show.
        uiTimer.container!.Active = !list.infinitScheduler;
        ((MissionListTimer)uiTimer).SetMissionList(list, UserInfo.Get().MissionsStatusManager.GetMissionListStatus(list.internalId), false);
    }

    static void CreateRewards(List<LongReward> rewards, SceneObject container)
    {
        // Makes n cells and their n - 1 gaps fit into 770. Up to five cells keep the full 132;
        // eight get 782 / 8 - 12 = 85.75, and 8 * 85.75 + 7 * 12 is 770 again. Math.Max avoids a
        // division by zero for an empty list.
        var size = MathF.Min(132, (rowWidth + spacing) / Math.Max(1, rewards.Count) - spacing);
        foreach (var reward in rewards)
        {
            var cell = UIReward.Create(size);
            container.Add(cell.owner);
            cell.Init(
                reward.item,
                reward.quantity,
                popupAnim: true,
                key: reward.item.itemType == ItemType.IDLE_HOURS ? RewardUtils.GetIdleHoursKey(reward.quantity) : null,
                keepFxAfterPopup: false
            );
        }
        // Done once after the loop, when all cells are in the row.
        Layout.Rebuild(container.rect!);
    }

    [Template("popup/SEASON_PASS_PURCHASE")]
    static SceneObject Create()
    {
        var popup = new SeasonPassPurchasePopup();
        var timer = popup.uiTimer;
        // The container was made in the constructor, but the timer becomes its component only
        // here. The container then goes into the window below.
        timer.container!.Add(timer);
        return new("Ticket", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1220, 730, 0, 35), closes: true)
                .With(
                    new SceneObject("Glow", Skin.At(330, -180, 560, 420), new Piece("glow") { raycastTarget = false, color = Skin.Honey }),
                    Ticket.Create(Skin.At(414, -86, 392, 192), popup.name),
                    Row("panel-ready", 136, "PASS_AT_ONCE", null, popup.immediateContainer),
                    popup.nothingYet,
                    Row(
                        "panel-paper",
                        348,
                        "PASS_LATER",
                        new("Points", Skin.At(36, 96, 280, 46), popup.loca.text, popup.loca),
                        popup.incomingContainer
                    ),
                    popup.nothingMore,
                    popup.cost.owner,
                    timer.container.With(
                        Skin.Art("sign-clock", Skin.At(0, 6, 44, 44)),
                        new SceneObject("Left", Skin.At(54, 4, 220, 48), timer.timerText)
                    )
                ),
        };
    }

    /// Stands in a row without rewards.
    static SceneObject Nothing(float y, string key) =>
        Skin.Text(Skin.Sentence("", 30, smallest: 20, align: HorizontalAlignment.Left), Skin.At(380, y, 760, 90), key);

    /// <summary>
    /// Static, like Nothing, because field initialisers call it and can't use the instance.
    /// </summary>
    static SceneObject Rewards() =>
        new(
            "Rewards",
            RectTransform.Fill(),
            new Row
            {
                spacing = spacing,
                padding = new(0, 0, 12, 18),
                childAlignment = Anchor.MiddleLeft,
            }
        );

    static SceneObject Row(string look, float y, string title, SceneObject? more, SceneObject rewards) =>
        new("Row", Skin.At(50, y, 1120, 196), new Piece(look) { raycastTarget = false })
        {
            // Without a line below it, the title sits near the middle of the row, at 66. With one
            // it moves up to 44 and ends at 100, about where the points line begins.
            Skin.Text(
                Skin.Print("", 38, wrap: false, smallest: 24, align: HorizontalAlignment.Left),
                Skin.At(36, more == null ? 66 : 44, 280, 56),
                title
            ),
            more,
            new SceneObject("Place", Skin.At(330, 6, 780, 184)) { rewards },
        };
}

/// <summary>
/// Draws a tilted ticket with a label, scaled to the size it is given.
/// </summary>
static class Ticket
{
    public static SceneObject Create(RectTransform rect, Label words)
    {
        // All parts are shares of sizeDelta, so the rect needs a fixed size and not a stretched
        // one. At 392 by 192 the words start at about 114, 23 and take up 243 by 134. The icon
        // uses the width for both sides to stay square.
        var (wide, high) = (rect.sizeDelta.X, rect.sizeDelta.Y);
        var ticket = Skin.Art("ticket", rect)
            .With(
                Skin.Art("items/EventBoost", Skin.At(wide * 0.11f, high * 0.34f, wide * 0.15f, wide * 0.15f)),
                new SceneObject("Words", Skin.At(wide * 0.29f, high * 0.12f, wide * 0.62f, high * 0.7f), words)
            );
        // Turns the icon and the words too, as they are children of the ticket.
        ticket.localRotation = 4;
        return ticket;
    }
}

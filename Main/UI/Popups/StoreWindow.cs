/*
 * Shows a product with its price and reports the player's answer as a StoreOutcome. Open builds
 * the window, adds it to the active scene and returns at once; the answer comes later through
 * chosen. Each button that stands for an outcome, and Leave for the back key, ends in Choose,
 * which destroys the window and then calls chosen. IsForDevelopers is read while Open builds, so a
 * later change doesn't touch an open window.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Asks for the payment in the test store, or tells when there is enough pocket money again. Developers can also choose what may go wrong
/// in a real store.
public sealed class StoreWindow : Component
{
    public static bool IsForDevelopers { get; set; }

    public required Action<StoreOutcome> chosen;

    /// <summary>
    /// Choose doesn't clear this, so it may refer to a window that is gone. Leave therefore asks
    /// IsAlive and doesn't just compare with null.
    /// </summary>
    static StoreWindow? open;

    /// Cancels the purchase, for the back key. False if the window is not open.
    public static bool Leave()
    {
        if (!open.IsAlive())
            return false;
        open.Choose(new(PurchaseFailureReason.UserCancelled));
        return true;
    }

    void Choose(StoreOutcome outcome)
    {
        // The window goes first, so that chosen can already open something else in its place.
        owner.Destroy();
        chosen(outcome);
    }

    /// <param name="purse">What the player has left, as a price is written.</param>
    public static StoreWindow Open(IAPData product, string purse, bool isEnough, Action<StoreOutcome> chosen)
    {
        var window = open = new StoreWindow { chosen = chosen };
        var troubles = Troubles(window);
        // Developers get 50 more in height, which makes room under the row for the button that
        // shows the troubles.
        var paper = Skin.Window(
            "Till",
            Skin.Middle(1040, IsForDevelopers ? 560 : 510, 0, -60),
            Skin.Words(TextProvider.GetText("TEST_STORE_TITLE"), 50)
        );
        paper.With(
            Skin.Text(
                Skin.Sentence(
                    isEnough ? TextProvider.GetText("TEST_STORE_TEXT", purse) : TextProvider.GetText("PAYMENT_DECLINED"),
                    36,
                    smallest: 24
                ),
                RectTransform.At(Anchor.UpperCenter, 0, -92, 880, 110)
            ),
            Skin.Text(Skin.Print(product.price, 74), RectTransform.At(Anchor.UpperCenter, 0, -204, 900, 90)),
            Skin.Text(Skin.Sentence(NameOf(product), 30), RectTransform.At(Anchor.UpperCenter, 0, -284, 800, 46))
        );
        // At most three buttons are added, which take 3 * 290 + 2 * 20 = 910 of the 1000.
        var buttons = new SceneObject(
            "Buttons",
            RectTransform.At(Anchor.UpperCenter, 0, -350, 1000, 104),
            new GridLayout
            {
                cellSize = new(290, 104),
                spacing = new(20, 0),
                childAlignment = Anchor.MiddleCenter,
            }
        );
        if (isEnough)
        {
            var buy = Button("TEST_STORE_BUY", Tone.Green, new());
            buy.Need<Button>().isDear = true;
            buttons.Add(buy);
        }
        if (IsForDevelopers)
            buttons.Add(Button("TEST_STORE_LATER", Tone.Blue, new(IsLater: true)));
        // Without enough money this is the only answer outside the developers' buttons. It then
        // looks like a green OK but still reports UserCancelled, so chosen always hears that
        // nothing was bought.
        buttons.Add(
            Button(
                isEnough ? "TEST_STORE_CANCEL" : "BUTTON_OK",
                isEnough ? Tone.Blue : Tone.Green,
                new(PurchaseFailureReason.UserCancelled)
            )
        );
        paper.Add(buttons);
        if (IsForDevelopers)
            paper.Add(
                Skin.Button("TEST_STORE_MORE", Tone.Honey, () => troubles.Active = !troubles.Active, Skin.Middle(430, 62, 0, 216), 26)
            );
        var made = new SceneObject("Store", new Canvas { sortingLayer = SortingLayer.AboveAll, sortingOrder = 15 }, window)
        {
            new SceneObject("Dark", RectTransform.Fill(), new Image { color = Skin.Night.WithAlpha(0.75f) }),
            paper,
            troubles,
        };
        Scenes.Active.Add(made);
        Focus.BeginSoon();
        return window;

        SceneObject Button(string key, Tone tone, StoreOutcome outcome) =>
            Skin.Button(key, tone, () => window.Choose(outcome), Skin.Middle(290, 104), 42);
    }

    /// <summary>
    /// Falls back to the product id if there is no game data, no shop entry with this id, or no
    /// name in the entry.
    /// </summary>
    static string NameOf(IAPData product) =>
        TextProvider.GetText(
            GameDataManager.Current?.GetShopDataList().Values.FirstOrDefault(o => o.GetIapId() == product.id)?.nameLoca ?? product.id
        );

    static SceneObject Troubles(StoreWindow window)
    {
        // Five buttons fit in a line, 5 * 290 + 4 * 10 = 1490 of 1500; the sixth begins the next
        // line.
        var row = new SceneObject(
            "Troubles",
            Skin.Middle(1500, 170, 0, 340),
            new GridLayout
            {
                cellSize = new(290, 72),
                spacing = new(10, 10),
                childAlignment = Anchor.UpperCenter,
            }
        )
        {
            Trouble("TEST_STORE_SLOW", new(IsSlow: true)),
            Trouble("TEST_STORE_LOST", new(IsLost: true)),
        };
        // Each value of the enum gets a button whose key ends in its number: a reason with the
        // value 2 uses the text TEST_STORE_FAILURE_2. A new reason therefore needs a new text.
        foreach (var reason in Enum.GetValues<PurchaseFailureReason>())
            row.Add(Trouble("TEST_STORE_FAILURE_" + (int)reason, new(reason)));
        // Hidden until TEST_STORE_MORE toggles it. Without IsForDevelopers that button isn't made,
        // and the row stays hidden.
        row.Active = false;
        return row;

        SceneObject Trouble(string key, StoreOutcome outcome) =>
            Skin.Button(key, Tone.Honey, () => window.Choose(outcome), Skin.Middle(290, 72), 24);
    }
}

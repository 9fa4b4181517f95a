using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// A message or a question. Each answer that is set becomes a button.
public sealed record Question(TextProvider.LocaInfo Title, TextProvider.LocaInfo Text)
{
    public Action? Ok { get; init; }
    public Action? Retry { get; init; }
    public Action? Cancel { get; init; }

    /// The question has gone with its scene, without an answer.
    public Action? Gone { get; init; }

    /// Whether the player may also close it without an answer.
    public bool CanBeClosed { get; init; }
}

/// What the player's state and its calls want from the screens, of which they know nothing else. Without screens nobody answers.
public class Screens
{
    public static Screens Current { get; set; } = new();

    /// Returns false if the question cannot be shown.
    public virtual bool Ask(Question question) => false;

    /// Shows a message that has to be read, after which something happens. It also happens if there is no screen for the message, or if the
    /// message goes with its scene.
    public static void Tell(TextProvider.LocaInfo title, TextProvider.LocaInfo text, Action then)
    {
        if (!Current.Ask(new(title, text) { Ok = then, Gone = then }))
            then();
    }

    public static void Tell(TextProvider.LocaInfo title, TextProvider.LocaInfo text) =>
        Current.Ask(new(title, text) { Ok = () => { }, CanBeClosed = true });

    /// Shows a line that disappears by itself.
    public virtual void Notify(string text) { }

    /// The player is reading a message or a question.
    public virtual bool IsAsking => false;

    /// While a scene loads, a question would disappear with the old one.
    public virtual bool IsChangingScene => false;

    /// The player presses something that needs the server. If the answer is lost, the result shows the present screen anew: it may have
    /// drawn wrong conclusions.
    public virtual Action RememberScreen() => () => { };

    /// Returns to the title, with <paramref name="anew"/> also from the title's own menus.
    public virtual void ShowTitle(bool anew = false) { }

    /// The account will be deleted, unless the player wants to keep it.
    public virtual void OfferToKeepAccount(Action keep, Action leave) { }

    /// Hides the screen while the server is asked for a battle. The result shows it again.
    public virtual Action CloseCurtain(bool showText) => () => { };

    public virtual void ShowRewards(IEnumerable<Receivable>? rewards, ReceivableSourceEnum source) { }

    /// Asks for the payment of a purchase. The result closes the window.
    /// <param name="purse">What the player has left, as a price is written.</param>
    public virtual Action AskForPayment(IAPData product, string purse, bool isEnough, Action<StoreOutcome> chosen) => () => { };

    /// The player's way to the present screen, for statistics.
    public virtual string GetHistory(bool withoutLast = false) => "";

    /// The player is in an event, to which all gains and costs belong.
    public virtual bool IsEventOpen => false;
}

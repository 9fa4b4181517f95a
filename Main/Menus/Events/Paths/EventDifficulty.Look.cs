/*
 * Builds a path's card and holds the steps with which Init fills it. Create makes the fixed parts,
 * such as paper, lantern, title and reward row; the Show methods and AddReward add what depends on
 * the path and its state. They read fields that Init must set before: color for the lantern's
 * number and conditionLoca for the locked button.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// A card with a lantern, which shows the number of the path.
public sealed partial class EventDifficulty
{
    /// <summary>
    /// The fixed places count on this width: 116 + 188 + 116 for the lantern and 20 + 380 + 20 for
    /// the rewards both make 420. Changing it alone would move them off centre.
    /// </summary>
    const float width = 420;

    static readonly Color unlit = Color.Hex("#9A8FC4");

    readonly Label title = Skin.Print("", 42, wrap: false, smallest: 26);
    readonly Label number = Skin.Words("", 84);
    readonly Piece lantern = new("difficulty-1") { raycastTarget = false, preserveAspect = true };
    readonly SceneObject newBadge;
    readonly SceneObject rewardContainer = new(
        "Rewards",
        Skin.At(20, 252, 380, 132),
        new Row { spacing = 16, childAlignment = Anchor.MiddleCenter }
    );

    EventDifficulty()
    {
        // InitHero writes a colour tag into the title, which would otherwise appear as plain text.
        title.richText = true;
        newBadge = Skin.Sticker(Skin.At(-12, 34, 132, 56), Skin.Words(TextProvider.GetText("BADGE_NEW"), 25, wrap: false));
    }

    void ShowLantern(int id, State state)
    {
        // Ids count from 0, pictures and numbers from 1: path 0 shows "difficulty-1" and the
        // number 1.
        lantern.Name = $"difficulty-{id + 1}";
        number.text = $"{id + 1}";
        (number.color, number.lowerColor) = (color, Color.White);
        if (state == State.LOCKED)
            lantern.color = unlit;
    }

    /// <summary>
    /// Adds a new object on each call, as AddReward and ShowWay do, so a card is meant to be filled
    /// once.
    /// </summary>
    void ShowRecess(string icon, string words)
    {
        var label = Skin.Print(words, 38);
        owner.Add(
            new SceneObject(
                "Recess",
                Skin.At(32, 172, 356, 70),
                new Piece("panel-inset") { raycastTarget = false },
                new Row { spacing = 14, childAlignment = Anchor.MiddleCenter }
            )
            {
                Skin.Art(icon, Skin.Middle(50, 50)),
                new SceneObject("Words", Skin.Middle(100, 60), label),
            }
        );
        (label.wrap, label.smallestSize) = (false, 22);
    }

    UIReward AddReward()
    {
        var cell = UIReward.Create(124);
        rewardContainer.Add(cell.owner);
        return cell;
    }

    void ShowWay(State state, Action go)
    {
        var place = Skin.At(32, 400, 356, 100);
        // An open path gets a button that runs the given action. Its text and tone tell whether
        // the path is the present one or a new choice.
        if (state != State.LOCKED)
        {
            owner.Add(
                Skin.Button(
                    state == State.CONTINUE ? "BUTTON_CONTINUE" : "EVENT_DIFFICULTY_GO",
                    state == State.CONTINUE ? Tone.Green : Tone.Blue,
                    () =>
                    {
                        SoundAssets.Play("lamp");
                        go();
                    },
                    place,
                    48
                )
            );
            return;
        }
        // Init calls InitSpecial before ShowWay because the condition is read here. The locked
        // button can still be pressed: Notify then shows the same condition as a message.
        var condition = Skin.Words(TextProvider.GetText(conditionLoca), 27, smallest: 20);
        owner.Add(
            Skin.Button("", Tone.Off, Notify, place)
                .With(
                    Skin.Art("sign-lock", Skin.At(18, 18, 52, 56)),
                    new SceneObject("Condition", RectTransform.Fill(76, 16, 6, 16), condition)
                )
        );
    }

    public static EventDifficulty Create()
    {
        var card = new EventDifficulty();
        // The object needs no variable: being passed to it gives the card its owner, through which
        // the menu and the Show methods reach it.
        _ = new SceneObject("Path", Skin.Middle(width, 530), card)
        {
            Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
            new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-paper")),
            new SceneObject("Lantern", Skin.At(116, -132, 188, 230), card.lantern),
            Skin.Text(card.number, Skin.At(116, -46, 188, 100)),
            Skin.Text(card.title, Skin.At(16, 104, width - 32, 60)),
            card.rewardContainer,
            card.newBadge,
        };
        return card;
    }
}

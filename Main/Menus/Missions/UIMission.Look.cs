/*
 * Builds the objects of a mission row and defines how its button looks in each state. Create makes
 * the row, whose constructor prepares the parts and the table of states, and then arranges them on
 * the paper. Afterwards the base class picks an entry of that table whenever the state changes,
 * and its changes action switches button, padlock and seal.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public sealed partial class UIMission
{
    /// <summary>
    /// The height of an open row. Appear restores it and Close shrinks the row from it to zero.
    /// </summary>
    const float height = 118;

    readonly Piece background = new("panel-paper");

    /// Marks the mission to which a shortcut led.
    readonly SceneObject highlightOutline = Skin.Art("chosen", RectTransform.Fill(-8, -8, -8, -8));

    /// The width of the button at the right of the description, with the distances around it.
    const float besideDescription = 288;

    /// Each reward takes this much more, with its distance.
    const float rewardWidth = 104;

    readonly Label missionDescription = Skin.Print("", 32, wrap: false, smallest: 20, align: HorizontalAlignment.Left);
    readonly UIProgressBar progress;
    readonly Piece buttonLook = new(Skin.Look(Tone.Blue));
    readonly SceneObject padlock = Skin.Art("sign-lock", Skin.Middle(52, 52));
    readonly Label buttonText = Skin.Words("", 40, wrap: false, smallest: 22);
    readonly SceneObject seal = Skin.Art("wax-seal", Skin.AtRight(76, 6, 102, 102)).Hidden();

    UIMission()
        : base(new Button(), new MultiStateReward(96), new MultiStateReward(96), new MultiStateReward(96))
    {
        // One group covers the whole row: its alpha fades the row, and its interactable flag also
        // decides in CanCollect whether the mission may be collected.
        canvasGroup = new();
        UIProgressBar.Create(Skin.At(28, 62, 440, 38), out progress, "blue");
        // The order must be that of State, because the base class uses the state as an index: 0 is
        // GO, 1 COLLECT, 2 and 3 the two locked states, 4 HIDDEN and 5 CLAIMED. A new state needs
        // its entry at the same place.
        states =
        [
            Look(Tone.Blue, GO, GenericButtonSfxEnum.Open),
            Look(Tone.Green, Collect, GenericButtonSfxEnum.Collect),
            Look(Tone.Off, LockedClick),
            Look(Tone.Off, LockedClick),
            Look(null),
            Look(null, isClaimed: true),
        ];
    }

    protected override MultiStateButton.ButtonState[] states { get; }

    /// Without a tone the button is hidden.
    MultiStateButton.ButtonState Look(
        Tone? tone,
        Action? click = null,
        GenericButtonSfxEnum sound = GenericButtonSfxEnum.None,
        bool isClaimed = false
    ) =>
        new()
        {
            onClick = click,
            sound = sound,
            changes = () =>
            {
                // Each part is switched on or off in every state, since a row is reused: a locked
                // row that becomes collectable has to lose its padlock, and a claimed one that
                // gets a new mission its seal.
                buttonLook.owner.Active = tone != null;
                padlock.Active = tone == Tone.Off;
                seal.Active = isClaimed;
                // Without a tone there is nothing to dress; the hidden button keeps its last look
                // until a state with a tone comes.
                if (tone is { } look)
                    Skin.Dress(button.button, buttonLook, look);
            },
        };

    public static UIMission Create()
    {
        var row = new UIMission();
        return new SceneObject("Mission", Skin.Middle(1172, height), row.canvasGroup, row.button)
        {
            new SceneObject("Paper", RectTransform.Fill(), row.background),
            row.highlightOutline,
            new SceneObject(
                "Description",
                new RectTransform
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    offsetMin = new(32, -58),
                    offsetMax = new(-besideDescription, -12),
                },
                row.missionDescription
            ),
            row.progress.owner,
            new SceneObject("Rewards", Skin.AtRight(256, 9, 330, 96), new Row { spacing = 8, childAlignment = Anchor.MiddleRight })
            {
                // Three cells of 96 with two gaps of 8 take 304 of the 330. They are aligned to
                // the right, so fewer rewards leave their free room beside the description.
                row.uiLoots.Select(cell => cell.owner),
            },
            new SceneObject("Button", Skin.AtRight(20, 9, 214, 96), row.buttonLook, row.button.button)
            {
                new SceneObject("Face", RectTransform.Fill(14, 14, 0, 10), new Row { spacing = 8, childAlignment = Anchor.MiddleCenter })
                {
                    // Shares a centred row with the words, so the two stand side by side when the
                    // button is locked.
                    row.padlock,
                    new SceneObject("Words", Skin.Middle(150, 60), row.buttonText),
                },
            },
            row.seal,
        }.Add(row);
    }
}

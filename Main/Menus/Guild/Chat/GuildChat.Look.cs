/*
 * Builds the scene of the guild chat: the scrolling lines, the input field with its send button,
 * and the menu for reporting a line. The constructor only connects these parts; sending, reporting
 * and the choice of the button's state happen in the other methods of the class. The component
 * joins its scene object last, when the whole tree exists.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildChat
{
    readonly SceneObject loading = Skin.Art("sign-clock", Skin.Middle(90, 90, 0, -30), new SlowTurn());
    readonly ScrollView scroll = Skin.Scroll(
        RectTransform.Fill(26, 26, 30, 122),
        false,
        new Column { spacing = 10, childAlignment = Anchor.UpperCenter }
    );
    readonly InputField message;
    readonly MultiStateButton send;

    /// By <see cref="State"/>.
    readonly MultiStateButton.ButtonState[] states;

    /// Reports the pressed line.
    readonly FloatingMenu floatingMenu;

    public GuildChat(RectTransform rect)
    {
        var field = TextInput.Create(Skin.AtBottom(40, 24, 742, 84), out message, "GUILD_CHAT_HINT", size: 30);
        message.characterLimit = 300;
        message.onValueChanged.Add(OnInputChanged);
        // Editing also ends when the field loses focus, so only the Enter key with some text
        // sends.
        message.onEndEdit.Add(_ =>
        {
            if (Input.WasPressed(Key.Enter) && message.text.Length > 0)
                Send();
        });
        var button = Skin.Button("", Tone.Blue, () => { }, Skin.AtBottomRight(40, 18, 104, 94), 46, "sign-send");
        send = button.Add(new MultiStateButton { button = button.Need<Button>() });
        // Each button state brings its own click action, so the empty one given above is removed.
        send.button.onClick.Clear();
        // Disabled, the button says why; a ban may have ended since it was drawn.
        states = [Press(Tone.Green, Send), Press(Tone.Off, Send), Press(Tone.Off, Send), Press(Tone.Off, null)];
        floatingMenu = new()
        {
            container = new("Container", Skin.Middle(216, 74), new Piece("panel-dusk"), new Button(Flag))
            {
                Skin.Art("sign-flag", Skin.At(22, 14, 42, 42)),
                Skin.Text(Skin.Words("", 33, wrap: false, smallest: 20), Skin.At(70, 12, 136, 46), "GUILD_CHAT_REPORT"),
            },
        };
        new SceneObject("Chat", rect)
        {
            loading,
            scroll.owner,
            // As wide as the lines above it.
            new SceneObject("Writing", RectTransform.At(Anchor.LowerCenter, 0, 0, 936, 122)) { field, button },
            new SceneObject(
                "Report",
                RectTransform.Fill(),
                new Image { color = Color.Clear },
                new Button(floatingMenu.Close) { isSoft = false },
                floatingMenu
            )
            {
                // Lies on a clear image that fills the chat: a press beside the menu closes it, a
                // press on it reaches Flag.
                floatingMenu.container,
            }.Hidden(),
        }.Add(this);

        // The dress is applied when a state is entered, not here. A null action, as for WAIT,
        // makes a press do nothing.
        MultiStateButton.ButtonState Press(Tone tone, Action? press) =>
            new() { changes = () => Skin.Dress(send.button, button.Need<Piece>(), tone), onClick = press };
    }
}

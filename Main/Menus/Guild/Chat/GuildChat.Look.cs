using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildChat
{
    /// Fills the page of the hall.
    public static SceneObject Create(RectTransform rect, out GuildChat chat)
    {
        GuildChat made = null!;
        var list = Skin.Scroll(
            RectTransform.Fill(26, 26, 30, 122),
            false,
            new Column { spacing = 10, childAlignment = Anchor.UpperCenter },
            out var scroll
        );
        var field = TextInput.Create(Skin.AtBottom(40, 24, 742, 84), out var input, "GUILD_CHAT_HINT", size: 30);
        input.characterLimit = 300;
        var button = Skin.Button("", Tone.Blue, () => { }, Skin.AtBottomRight(40, 18, 104, 94), 46, "sign-send");
        var (control, look) = (button.Need<Button>(), button.Need<Piece>());
        control.onClick.Clear();
        var send = new MultiStateButton { button = control };
        button.Add(send);

        MultiStateButton.ButtonState Press(Tone tone, Action? press) =>
            new() { changes = () => Skin.Dress(control, look, tone), onClick = press };

        var waiting = Skin.Art("sign-clock", Skin.Middle(90, 90, 0, -30));
        waiting.Add(new SlowTurn());
        var sign = Skin.Art("sign-flag", Skin.At(22, 14, 42, 42));
        var report = new SceneObject("Container", Skin.Middle(216, 74), new Piece("panel-dusk"), new Button(() => made.OnMenu()))
        {
            sign,
            Skin.Text(Skin.Words("", 33, wrap: false, smallest: 20), Skin.At(70, 12, 136, 46), "GUILD_CHAT_REPORT"),
        };
        FloatingMenu floating = new() { container = report };
        var menu = new SceneObject(
            "Report",
            RectTransform.Fill(),
            new Image { color = Color.Clear },
            new Button(() => floating.Close()) { isSoft = false },
            floating
        )
        {
            report,
        };
        menu.SetActive(false);
        chat = made = new()
        {
            loading = waiting,
            message = input,
            send = send,
            states =
            [
                Press(Tone.Green, () => made.Send()),
                Press(Tone.Off, () => made.Notify()),
                Press(Tone.Off, () => made.Notify()),
                Press(Tone.Off, null),
            ],
            scroll = scroll,
            floatingMenu = floating,
            menuText = report.GetBelow<TextLocalizer>(true)!,
            menuSign = sign.Need<Piece>(),
        };
        input.onValueChanged.Add(made.OnInputChanged);
        input.onEndEdit.Add(_ =>
        {
            if (Input.WasPressed(Key.Enter) && input.text.Length > 0)
                made.Send();
        });
        // As wide as the talk above it.
        var writing = new SceneObject("Writing", RectTransform.At(Anchor.LowerCenter, 0, 0, 936, 122)) { field, button };
        return new("Chat", rect, made) { waiting, list, writing, menu };
    }
}

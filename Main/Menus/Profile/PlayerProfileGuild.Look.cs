using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Profile;

public sealed partial class PlayerProfileGuild
{
    /// The block below the picture, and the row of buttons at the foot of the profile. Places are those of the popup.
    public static SceneObject Create(RectTransform rect, out PlayerProfileGuild guild)
    {
        PlayerProfileGuild made = null!;
        Label name = Skin.Print("", 25, wrap: false, smallest: 15, align: HorizontalAlignment.Left);
        name.richText = false;

        SceneObject Role(string? icon, string key, string color) =>
            new(key, Skin.At(112, 62, 180, 40))
            {
                icon == null ? null : Skin.Art(icon, Skin.At(0, 2, 34, 34)),
                Skin.Text(
                    Skin.Sentence("", 27, Color.Hex(color), align: HorizontalAlignment.Left),
                    Skin.At(icon == null ? 2 : 40, 0, 140, 40),
                    key
                ),
            };
        SceneObject Press(string key, Tone tone, Action press, float x, float width, string icon = "") =>
            Skin.Button(key, tone, press, Skin.At(x, 636, width, 104), 42, icon);

        SceneObject master = Role("gear/Crown", "GUILD_ROLE_MASTER_TEXT", "#B5622F"),
            officer = Role("items/DayStar", "GUILD_ROLE_OFFICER_TEXT", "#7A4BB8"),
            member = Role(null, "GUILD_ROLE_MEMBER_TEXT", "#8C5A4E"),
            write = Press("GUILD_WRITE", Tone.Blue, () => made.OpenMail(), 58, 300, "menus/Inbox"),
            promote = Skin.Button("", Tone.Blue, () => made.SwitchRole(), Skin.At(388, 636, 300, 104), out var promoteText, 42),
            lead = Press("GUILD_GIVE_LEAD", Tone.Blue, () => made.GiveLead(), 700, 330),
            kick = Press("GUILD_KICK", Tone.Rose, () => made.Kick(), 1042, 330);
        foreach (var each in (ReadOnlySpan<SceneObject>)[master, officer, member, write, promote, lead, kick])
            each.SetActive(false);

        var shield = UIGuildIcon.Create(Skin.At(14, 18, 92, 92), out var icon);
        SceneObject block =
                new(
                    "Guild",
                    Skin.At(58, 480, 300, 132),
                    new Piece("panel-paper"),
                    new Button(() => made.OpenGuild()) { isSoft = false },
                    new GenericButtonSFX(GenericButtonSfxEnum.Open)
                )
                {
                    shield,
                    new SceneObject("Name", Skin.At(114, 24, 174, 36), name),
                    master,
                    officer,
                    member,
                },
            actions = new("Actions", RectTransform.Fill()) { write, promote, lead, kick },
            refuse = Press("GUILD_REFUSE", Tone.Rose, () => made.UpdateApplication(false), 388, 486),
            let = ButtonBase.Create(
                "GUILD_ACCEPT",
                Tone.Green,
                () => made.UpdateApplication(true),
                () => PopupManager.NotifyUserLoca("ERR_GUILD_IS_FULL"),
                Skin.At(886, 636, 486, 104),
                out var accept
            ),
            answer = new("Application", RectTransform.Fill()) { refuse, let },
            waiting = Skin.Art("sign-clock", Skin.At(178, 514, 60, 60));
        block.SetActive(false);
        actions.SetActive(false);
        answer.SetActive(false);
        guild = made = new()
        {
            icon = icon,
            nameTxt = name,
            promoteText = promoteText,
            loading = waiting,
            container = block,
            actionsContainer = actions,
            application = answer,
            kick = kick,
            accept = accept,
            myRoleExclusives = new() { roleExclusive = [new(), new(write, promote, lead), new(write), new()] },
            profileRoleExclusives = new() { roleExclusive = [new(), new(master), new(officer), new(member)] },
        };
        return new("Guild section", rect, made) { waiting, block, actions, answer };
    }
}

/*
 * Builds the guild section of a player's profile: a card with the guild and the player's role, the
 * buttons for acting on a member, and the two answers to an application. The constructor creates
 * all parts and keeps those that change later in fields. Only the loading sign starts visible; the
 * areas and the parts that depend on a role start hidden.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Profile;

public sealed partial class PlayerProfileGuild
{
    readonly UIGuildIcon icon;
    readonly Label nameTxt = Skin.Print("", 25, wrap: false, smallest: 15, align: HorizontalAlignment.Left);
    readonly SceneObject loading = Skin.Art("sign-clock", Skin.At(178, 514, 60, 60));
    readonly SceneObject container;
    readonly SceneObject actionsContainer;
    readonly SceneObject application;
    /// <summary>
    /// One button serves for promoting and demoting, so its text starts empty and is kept here to
    /// be set; SwitchRole chooses the direction by the role.
    /// </summary>
    readonly Label promoteText;
    readonly SceneObject kick;
    /// <summary>
    /// Has a second action, which says that the guild is full instead of accepting.
    /// </summary>
    readonly ButtonBase accept;
    readonly RoleExclusives myRoleExclusives;
    readonly RoleExclusives profileRoleExclusives;

    /// Fills two areas of the profile: the block below the picture and the row of buttons at the foot.
    public PlayerProfileGuild()
    {
        // A name is free text, so tags in it are printed as characters and not applied.
        nameTxt.richText = false;
        SceneObject master = Role("gear/Crown", "GUILD_ROLE_MASTER_TEXT", "#B5622F"),
            officer = Role("items/DayStar", "GUILD_ROLE_OFFICER_TEXT", "#7A4BB8"),
            member = Role(null, "GUILD_ROLE_MEMBER_TEXT", "#8C5A4E"),
            write = Press("GUILD_WRITE", Tone.Blue, OpenMail, 58, 300, "menus/Inbox").Hidden(),
            promote = Skin.Button("", Tone.Blue, SwitchRole, Skin.At(388, 636, 300, 104), out promoteText, 42).Hidden(),
            lead = Press("GUILD_GIVE_LEAD", Tone.Blue, GiveLead, 700, 330).Hidden();
        // The four buttons share the foot without touching: 58 to 358, 388 to 688, 700 to 1030 and
        // 1042 to 1372. This one is in neither role table and has to be switched through its
        // field.
        kick = Press("GUILD_KICK", Tone.Rose, Kick, 1042, 330).Hidden();
        // The position stands for the role: nothing at 0, then master, officer and member. The
        // entries must keep this order.
        profileRoleExclusives = new() { roleExclusive = [new(), new(master), new(officer), new(member)] };
        // The same order for the viewer's own role: a master may write, change the role and give
        // the lead, an officer may only write, and a member gets no button from here.
        myRoleExclusives = new() { roleExclusive = [new(), new(write, promote, lead), new(write), new()] };
        container = new SceneObject(
            "Guild",
            Skin.At(58, 480, 300, 132),
            new Piece("panel-paper"),
            new Button(OpenGuild) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            UIGuildIcon.Create(Skin.At(14, 18, 92, 92), out icon),
            new SceneObject("Name", Skin.At(114, 24, 174, 36), nameTxt),
            master,
            officer,
            member,
        }.Hidden();
        // Showing this area is not enough: each button inside is hidden on its own as well and
        // needs both switched on.
        actionsContainer = new SceneObject("Actions", RectTransform.Fill()) { write, promote, lead, kick }.Hidden();
        // Its buttons reach from 388 to 874 and from 886 to 1372 at the same height as promote,
        // lead and kick, so this area and the actions must not be shown together.
        application = new SceneObject("Application", RectTransform.Fill())
        {
            Press("GUILD_REFUSE", Tone.Rose, () => UpdateApplication(false), 388, 486),
            ButtonBase.Create(
                "GUILD_ACCEPT",
                Tone.Green,
                () => UpdateApplication(true),
                () => PopupManager.NotifyUserLoca("ERR_GUILD_IS_FULL"),
                Skin.At(886, 636, 486, 104),
                out accept
            ),
        }.Hidden();
        new SceneObject("Guild section", RectTransform.Fill()) { loading, container, actionsContainer, application }.Add(this);
    }

    /// <summary>
    /// Without an icon the text moves from 40 to 2, so that no gap is left in front of it.
    /// </summary>
    static SceneObject Role(string? icon, string key, string color) =>
        new SceneObject(key, Skin.At(112, 62, 180, 40))
        {
            icon == null ? null : Skin.Art(icon, Skin.At(0, 2, 34, 34)),
            Skin.Text(
                Skin.Sentence("", 27, Color.Hex(color), align: HorizontalAlignment.Left),
                Skin.At(icon == null ? 2 : 40, 0, 140, 40),
                key
            ),
        }.Hidden();

    /// <summary>
    /// Fixes the line, height and text size of the foot, so that a caller chooses only the place
    /// and width.
    /// </summary>
    static SceneObject Press(string key, Tone tone, Action press, float x, float width, string icon = "") =>
        Skin.Button(key, tone, press, Skin.At(x, 636, width, 104), 42, icon);
}

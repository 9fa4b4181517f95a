using Tarnwick.Engine;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Profile;

public sealed partial class ProfilePopup
{
    /// A picture in its frame; what it shows lies under it.
    internal static SceneObject Picture(RectTransform rect, Color ground, string frame, PlayerPicture picture, Icon face)
    {
        var unit = rect.sizeDelta.X / 240;
        return new("Picture", rect)
        {
            new SceneObject(
                "Window",
                Skin.At(24 * unit, 42 * unit, 192 * unit, 192 * unit),
                new Image { color = ground, raycastTarget = false },
                new RectMask()
            )
            {
                Skin.Art("warm-glow", RectTransform.Fill()),
                new SceneObject("Face", RectTransform.Fill(), face, picture),
            },
            Skin.Art(frame, RectTransform.Fill()),
        };
    }

    [Template("popup/PROFILE_POPUP")]
    static SceneObject Create()
    {
        ProfilePopup popup = null!;
        Label name = Skin.Words("", 50, wrap: false),
            level = Skin.Words("", 34, wrap: false, smallest: 20),
            teamPower = Skin.Words("", 32, wrap: false);
        name.richText = false;
        var number = GuildMenu.Fact("sign-copy", Skin.At(58, 404, 300, 62), 30, out var id);
        var face = new Icon { raycastTarget = false };
        var picture = new PlayerPicture { icon = face };
        var heroes = new SceneObject("Heroes", RectTransform.Fill(), new Row { childAlignment = Anchor.MiddleCenter });
        var land = SceneryImage.Create(out var scenery);
        scenery.Load(new("stages/family"));
        var favourites = new UIFavoriteUnits { container = heroes, teamPower = teamPower };
        var facts = new SceneObject("Facts", Skin.At(388, 432, 990, 150));
        ProgressText Fact(int place, string icon, string key)
        {
            var fact = GuildMenu.Fact(icon, Skin.At(place % 4 * 248, place / 4 * 76, 240, 68), 32, out var words);
            fact.Need<Piece>().raycastTarget = true;
            fact.Add(new Explained(icon, $"PROFILE_{key}_NAME", $"PROFILE_{key}_TEXT"));
            facts.Add(fact);
            return new() { text = words, color = Skin.Ink };
        }
        var modes = Array.ConvertAll(Enum.GetValues<BattleModeEnum>(), mode => Fact((int)mode, "modes/" + mode, mode.ToString()));
        var (found, power) = (Fact(6, "menus/Heroes", "HEROES"), Fact(7, "stats/Power", "POWER"));
        SceneObject experience = ProfileXP.Create(Skin.At(58, 594, 1314, 150), out var xp),
            guild = PlayerProfileGuild.Create(RectTransform.Fill(), out var guildPart),
            paint = Skin.Button("PLAYER_ICON_TITLE", Tone.Blue, OnEditIconButton, Skin.At(58, 484, 300, 92), 38, "sign-edit"),
            rename = Skin.Button("", Tone.Blue, OnRenameButton, Skin.At(1156, -36, 92, 88), 42, "sign-edit");
        popup = new()
        {
            uiName = name,
            uiID = id,
            lvl = level,
            totalPower = power.text!,
            icon = picture,
            xp = xp,
            team = favourites,
            guildPart = guildPart,
            mineOnly = [paint, rename],
            modeProgress = modes,
            heroesCount = found,
        };
        const float width = 1420;
        const float height = 784;
        const float footless = 650;
        var place = Skin.Middle(width, height, 0, 38);
        guildPart.footChanged = hasFoot => place.sizeDelta = new(width, hasFoot ? height : footless);
        return new("Profile", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", place, name, true, ribbon: "ribbon-blue")
                .With(
                    Picture(Skin.At(58, 44, 300, 325), Color.Hex("#5B54B8"), "picture-chosen", picture, face),
                    number,
                    Skin.Area("Copy", Skin.At(58, 404, 300, 62), () => popup.OnCopyId()),
                    Skin.Framed(
                        Skin.At(388, 70, 984, 346),
                        land,
                        new SceneObject(
                            "Shade",
                            new RectTransform
                            {
                                anchorMin = new(0, 0),
                                anchorMax = new(1, 0),
                                pivot = new(0.5f, 0),
                                sizeDelta = new(0, 80),
                            },
                            new RectMask()
                        )
                        {
                            // The flat middle of a piece, dark as an outline. It shares a page with lamps and shadows.
                            new SceneObject(
                                "Dark",
                                RectTransform.Fill(-20, -20, -20, -20),
                                new Piece("bar-track") { color = new Color(0.61f, 0.47f, 0.51f, 0.63f), raycastTarget = false }
                            ),
                        },
                        new SceneObject("Favourites", RectTransform.Fill(), favourites) { heroes }
                    ),
                    // After the landscape, so that it is drawn together with the heroes' shadows and numbers.
                    new SceneObject("Level", Skin.At(118, 330, 180, 60), new Piece("badge-level") { raycastTarget = false })
                    {
                        new SceneObject("Words", RectTransform.Fill(10, 10, 0, 6), level),
                    },
                    new SceneObject("Team", Skin.At(450, 50, 166, 54), new Piece("badge-level") { raycastTarget = false })
                    {
                        Skin.Art("stats/Power", Skin.At(12, 6, 40, 40)),
                        new SceneObject("Words", RectTransform.Fill(50, 10, 0, 4), teamPower),
                    },
                    facts,
                    paint,
                    rename,
                    experience,
                    guild
                ),
        };
    }
}

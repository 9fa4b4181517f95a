/*
 * Edits a guild's introduction, its verification mode and the least level for joining. Init makes
 * a working copy of the guild's settings; the arrows and the number field change that copy, and
 * the labels are refreshed from it. The introduction is taken over only in OnConfirm, which then
 * compares the copy with the guild's settings. Unchanged settings just close the popup, an unfit
 * text is pointed out, and the rest is sent and entered in the guild manager once the server has
 * accepted it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Edits the guild's description and the conditions for joining.
public sealed class GuildSettingsPopup : GuildWritingPopup
{
    const string verifLoca = "GUILD_APPLICATION_SETTINGS_";
    /// <summary>
    /// The arrows step through the modes in the order of this array.
    /// </summary>
    static readonly GuildInfo.VerificationMode[] verifValues = Enum.GetValues<GuildInfo.VerificationMode>();

    readonly Label verif = Skin.Print("", 36, wrap: false, smallest: 20);
    readonly InputField lvl = TextSlider.NumberField(Skin.Print("", 38));
    public readonly RepeatButton minusButton = new();
    public readonly RepeatButton plusButton = new();
    public readonly ProfanityCheck intro;

    /// <summary>
    /// Set in Init. SetLevel must not run before that, because Math.Clamp throws when the upper
    /// bound, here -1, lies below 0.
    /// </summary>
    int maxLvl = -1;
    GuildInfo.Settings settings = new();
    bool valid;

    GuildSettingsPopup()
    {
        // The two events treat an empty field differently. While typing it is left alone, so the
        // old number can be deleted first. At the end of the edit it does not parse as a number,
        // and the last level is put back.
        lvl.onEndEdit.Add(OnLvlEdit);
        lvl.onValueChanged.Add(typed =>
        {
            if (typed != "")
                OnLvlEdit(typed);
        });
        // The level changes only through these callbacks. The two arrows are therefore built with
        // empty press actions, or one press could count twice.
        minusButton.onButtonActionCallback = _ => AddToQuantity(-1);
        plusButton.onButtonActionCallback = _ => AddToQuantity(1);
        ProfanityCheck.Create(
            Skin.At(64, 290, 772, 176),
            out intro,
            GameConstants.guildTextLimit,
            "GUILD_INTRO_HINT",
            multiline: true,
            min: 0
        );
        // The same method serves both presses, since OnConfirm itself decides between closing,
        // pointing to the text and sending.
        confirm = Confirm("GUILD_SAVE", Skin.At(220, 494, 460, 112), OnConfirm, OnConfirm);
    }

    public override CostButton confirm { get; }
    protected override bool HasArrived => guildManager.Guild is { } guild && !settings.HasChanged(guild.settings);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        maxLvl = GameDataManager.Current!.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)?.list.Length
            ?? GameConstants.maxPlayerLevel;
        // Limits typing to the digits of the highest level: 120 levels allow 3 digits. A number
        // such as 999 still fits, and SetLevel brings it down to 120.
        lvl.characterLimit = maxLvl.ToString().Length;
        // Has to be an object of its own, as changes are found by comparing it with the guild's
        // settings.
        settings = new(guildManager.Guild?.settings);
        ShowMode();
        intro.Init(null, result => Allow(valid = result));
        // Comes before the text is set, so that it cannot overwrite a result that the check
        // reports for that text.
        Allow(false);
        intro.Text = settings.introduction;
        OnValueChanged();
    }

    void ShowMode() => verif.text = TextProvider.GetText(verifLoca + settings.verification);

    public void OnVerifSwap(bool left)
    {
        // Going left adds Length - 1 instead of taking 1 away, which keeps the sum from becoming
        // negative. With three modes, left from 0 gives (0 + 2) % 3 = 2, the last one, and right
        // from 2 gives 3 % 3 = 0.
        var place = Array.IndexOf(verifValues, settings.verification) + (left ? verifValues.Length - 1 : 1);
        settings.verification = verifValues[place % verifValues.Length];
        ShowMode();
    }

    public void OnValueChanged()
    {
        // Set without notice because the field's change event leads through SetLevel back to this
        // method.
        lvl.SetTextWithoutNotify(settings.minLvl.ToString());
        minusButton.ButtonComp!.interactable = settings.minLvl > 0;
        plusButton.ButtonComp!.interactable = settings.minLvl < maxLvl;
    }

    public void AddToQuantity(int amount) => SetLevel(settings.minLvl + amount);

    void SetLevel(int level)
    {
        settings.minLvl = Math.Clamp(level, 0, maxLvl);
        OnValueChanged();
    }

    /// <summary>
    /// Text that is no number falls back to the present level. It still goes through SetLevel,
    /// which rewrites the field and so removes the wrong text.
    /// </summary>
    public void OnLvlEdit(string text) => SetLevel(int.TryParse(text, out var level) ? level : settings.minLvl);

    public void OnConfirm()
    {
        // Needed before the comparison, because the working copy does not follow the typing in
        // this field.
        settings.introduction = intro.Text;
        // Changes are asked for before validity, so a player who edited nothing can close the
        // popup even if the check rejects the present text.
        if (guildManager.Guild is not { } guild || !settings.HasChanged(guild.settings))
            Close();
        else if (!valid)
            intro.Notify();
        else
            Calls.ChangeGuildSettings.Send(new() { guildId = guild.id, settings = settings }, result =>
            {
                if (result.Succeeded(out _))
                {
                    // The guild may be gone by the time the answer arrives, and the settings then
                    // have no place to go.
                    if (guildManager.HasGuild)
                        guildManager.Settings(settings);
                    Close();
                }
                else
                    ShowFailure(result, "GUILD_SETTINGS_FAILED");
            });
    }

    [Template("popup/GUILD_SETTINGS_POPUP")]
    static SceneObject Create()
    {
        var popup = new GuildSettingsPopup();
        return new("Guild settings", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(900, 660), Skin.Words(TextProvider.GetText("SETTINGS_TITLE"), 50), closes: true)
                .With(
                    Name("GUILD_DOOR", 84),
                    Arrow("sign-back", 410, 84, () => popup.OnVerifSwap(true)),
                    new SceneObject("Mode", Skin.At(508, 84, 224, 84), popup.verif),
                    Arrow("sign-next", 742, 84, () => popup.OnVerifSwap(false)),
                    Name("GUILD_LEAST_LEVEL", 184),
                    Arrow("sign-back", 410, 184, () => { }, popup.minusButton),
                    new SceneObject("Input", Skin.At(530, 190, 180, 74), new Piece("input"), popup.lvl)
                    {
                        new SceneObject("Typed", RectTransform.Fill(12, 12, 4, 8), popup.lvl.textComponent),
                    },
                    Arrow("sign-next", 742, 184, () => { }, popup.plusButton),
                    popup.intro.textField.owner,
                    popup.confirm.owner
                ),
        };

        static SceneObject Name(string key, float y) =>
            Skin.Text(Skin.Print("", 34, align: HorizontalAlignment.Left, wrap: false, smallest: 22), Skin.At(72, y, 330, 84), key);

        static SceneObject Arrow(string sign, float x, float y, Action press, RepeatButton? repeat = null)
        {
            var button = Skin.Button("", Tone.Blue, press, Skin.At(x, y, 90, 84), 38, sign);
            if (repeat != null)
                button.Add(repeat);
            return button;
        }
    }
}

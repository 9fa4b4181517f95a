/*
 * Searches for guilds on the server and shows the answer as a grid of banners that appear one
 * after another. The empty text is a search too: OnCreate sends it, and its first answer is kept
 * in baseList, so that emptying the field can bring that list back without a new call. The button
 * and the Enter key also go through Search, whose answer goes to Display, which starts the Show
 * routine. Three fields tie this together: search is the text as it stands now, previous the text
 * last asked for, and shown the list last given to Display.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// The list of guilds. One can be found by a part of its name or by its number.
public sealed class GuildSearchPanel : Component
{
    const int minChar = 3;
    const float betweenFadeIn = 0.1f;

    readonly InputField input;
    readonly Button searchButton;
    readonly SceneObject cancelSearch;
    readonly ScrollView list = Skin.Scroll(
        new()
        {
            anchorMin = new(0, 0),
            anchorMax = new(1, 1),
            offsetMin = new(14, 0),
            offsetMax = new(-14, -218),
        },
        false,
        new GridLayout
        {
            cellSize = new(246, 326),
            spacing = new(15, 8),
            padding = new(10, 10, 4, 20),
            childAlignment = Anchor.UpperCenter,
        }
    );
    public readonly SceneObject loading = Skin.Art("sign-clock", Skin.Middle(90, 90, 0, 60), new SlowTurn()).Hidden();
    public readonly SceneObject nobody = new SceneObject("Nobody", Skin.Middle(900, 400, 0, 100))
    {
        Skin.Figure("honk", Skin.Middle(0, 0, 0, 62), 1.3f),
        Skin.Text(Skin.Words("", 40), Skin.Middle(1400, 70, 0, 134), "GUILD_NOT_FOUND"),
    }.Hidden();
    /// <summary>
    /// Banners are kept and reused. The one at index i shows the guild at index i of the list, and
    /// those beyond its end are hidden.
    /// </summary>
    readonly List<GuildItem> guilds = [];

    /// Shown without a search.
    List<GuildInfo>? baseList;
    /// <summary>
    /// Set even while the panel is inactive, so that OnEnable can show it later.
    /// </summary>
    List<GuildInfo>? shown;
    /// <summary>
    /// Null lets the next search through, whatever its text.
    /// </summary>
    string? previous;
    string search = "";
    Routine? showing;

    /// <param name="canFound">false for players who have a guild</param>
    public GuildSearchPanel(bool canFound = true)
    {
        cancelSearch = Skin.Button("", Tone.Rose, Clear, RectTransform.At(Anchor.MiddleRight, -12, 2, 60, 56), 22, "sign-close").Hidden();
        var field = TextInput
            .Create(Skin.At(24, 120, 700, 88), out input, "GUILD_SEARCH_HINT", left: 92, right: 76)
            .With(Skin.Art("sign-search", RectTransform.At(Anchor.MiddleLeft, 26, 2, 44, 44)), cancelSearch);
        input.characterLimit = 20;
        input.onValueChanged.Add(OnValueChanged);
        input.onEndEdit.Add(OnEndEdit);
        searchButton = Skin.Button("GUILD_SEARCH", Tone.Blue, Search, Skin.At(736, 114, 240, 100), 42).Need<Button>();
        searchButton.interactable = false;
        new SceneObject("Guilds", RectTransform.Fill())
        {
            GuildHallLook.Wall(),
            Skin.Art("vignette", RectTransform.Fill()),
            field,
            searchButton.owner,
            canFound ? Skin.Button("GUILD_NEW", Tone.Green, OpenCreate, Skin.AtRight(24, 114, 440, 100), 42, "sign-plus") : null,
            list.owner,
            nobody,
            loading,
        }.Add(this);
    }

    SceneObject container => list.content.owner;

    protected override void OnCreate() => Search();

    /// The answer may have arrived during the transition.
    protected override void OnEnable() => Display(shown);

    public void Search()
    {
        // Stops a second call for the same text, also while the first is still waiting for its
        // answer. At the start previous is null and search is empty, so the call from OnCreate
        // passes.
        if (search == previous)
            return;
        var asked = previous = search;
        loading.Active = true;
        container.Active = false;
        nobody.Active = false;
        Calls.SearchGuilds.Send(new() { name = asked }, result =>
        {
            // The panel may be gone when the answer comes.
            if (!this.IsAlive())
                return;
            loading.Active = false;
            container.Active = true;
            if (!result.Succeeded(out GuildSearchResponse? answer))
            {
                result.TellNews("ERROR");
                // The same search may be repeated.
                previous = null;
                return;
            }
            var found = UserInfo.Get().GuildManager.ProcessGuildList(answer.list);
            // Checks the text that was sent, not the field, which may have changed since. Only the
            // first answer for the empty text is kept.
            if (asked.Length == 0)
                baseList ??= found;
            Display(found);
        });
    }

    public void OnValueChanged(string text)
    {
        search = ProfanityCheck.Sanitize(text);
        if (search.Length > 0)
            cancelSearch.Active = true;
        Allow();
    }

    void Allow() => searchButton.interactable = CanSearch(search);

    public void OnEndEdit(string text)
    {
        search = ProfanityCheck.Sanitize(text);
        // Puts the cleaned text into the field without running OnValueChanged again.
        if (search != text)
            input.SetTextWithoutNotify(search);
        cancelSearch.Active = text.Length > 0;
        if (text.Length == 0)
        {
            // Search returns at once if the empty search is already on its way.
            if (baseList == null)
                Search();
            else if (search != previous)
            {
                // Forgets the last search, so that "abc", then an emptied field, then "abc" again
                // sends a new call.
                previous = null;
                Display(baseList);
            }
        }
        Allow();
        if (Input.WasPressed(Key.Enter) && searchButton.interactable)
            Search();
    }

    /// Short texts would find too many guilds, but a number finds one.
    public bool CanSearch(string text) => text.Length >= minChar || int.TryParse(text, out _);

    public void Clear()
    {
        input.text = "";
        OnEndEdit("");
    }

    public static void OpenCreate() => Navigation.OpenPopup(new(SceneType.MENU, ScreenType.GUILD_CREATION_POPUP));

    public void Display(List<GuildInfo>? found)
    {
        // Stored before the check, because a list that arrives while the panel is inactive is
        // dropped here and shown by OnEnable.
        shown = found;
        if (found == null || !IsActiveAndEnabled)
            return;
        nobody.Active = found.Count == 0;
        // Two routines at once would write to the same banners.
        StopRoutine(showing);
        showing = StartRoutine(Show(found));
    }

    IEnumerator Show(List<GuildInfo> found)
    {
        foreach (var banner in guilds)
            banner.owner.Active = false;
        foreach (var (i, guild) in found.Index())
        {
            // With 4 banners and 6 guilds, the indexes 4 and 5 each create one more.
            if (i == guilds.Count)
            {
                guilds.Add(GuildItem.Create());
                container.Add(guilds[i].owner);
            }
            guilds[i].owner.Active = true;
            guilds[i].Init(guild);
            // Ten guilds take about a second to appear.
            yield return Wait.Seconds(betweenFadeIn);
        }
        Layout.Rebuild(container.rect!);
    }
}

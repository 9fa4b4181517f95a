/*
 * Asks for a name and a secret and hands them to the waiting caller as a ProviderAccount, or null
 * if the popup is closed without them. Ask opens the popup and keeps the caller's answer; Check
 * follows each change in the fields and decides whether the button can be pressed. When Ask is
 * given a new name, the secret has to be typed again, and OnConfirm compares it with the earlier
 * entries in typed to mark the account as repeated.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// Signs in with a name and a password, which the game's own server checks.
public sealed class ProviderPopup : BasePopup
{
    const int shortestName = 3;
    const int shortestSecret = 8;

    public readonly InputField name;
    public readonly InputField secret;
    readonly SceneObject explanation = Skin.Text(Skin.Sentence("", 28, smallest: 20), Skin.At(70, 70, 660, 110), "SIGN_IN_TEXT");
    readonly SceneObject button;
    Action<ProviderAccount?>? answer;

    /// New names with all words that have been typed for them. The one that is typed twice counts, also after a slip in between.
    readonly List<ProviderAccount> typed = [];

    ProviderPopup()
    {
        TextInput.Create(Skin.At(84, 190, 632, 90), out name, "SIGN_IN_NAME");
        TextInput.Create(Skin.At(84, 296, 632, 90), out secret, "SIGN_IN_SECRET");
        button = Skin.Button("BUTTON_SIGN_IN", Tone.Green, OnConfirm, Skin.At(170, 414, 460, 112), 46);
        button.Need<Button>().onRefused.Add(AskForMore);
        name.characterLimit = 40;
        name.onValueChanged.Add(Check);
        name.onEndEdit.Add(_ =>
        {
            if (Input.WasPressed(Key.Enter))
                secret.Activate();
        });
        secret.characterLimit = 60;
        secret.isSecret = true;
        secret.onValueChanged.Add(Check);
        secret.onEndEdit.Add(_ =>
        {
            if (!Input.WasPressed(Key.Enter))
                return;
            if (button.Need<Button>().interactable)
                OnConfirm();
            else
                AskForMore();
        });
        // No field has changed yet, so the check is run once by hand to refuse the button at
        // first.
        Check("");
    }

    public static void Ask(ProviderAccount? newName, Action<ProviderAccount?> answer)
    {
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        var popup = Navigation.OpenPopup<ProviderPopup>(
            new NavigationLayerData(SceneFieldManager.instance.CurrentSceneType),
            Template.Find("popup/provider")
        );
        if (popup == null)
        {
            // The caller waits for an answer, so it gets null at once when no popup could be
            // opened.
            answer(null);
            return;
        }
        popup.answer = answer;
        if (newName != null)
            popup.AskAgain(newName, "SIGN_IN_NEW_NAME");
        else
            // Whoever begins to write at once must not end up with the secret word in the first field.
            popup.name.Activate();
    }

    void AskAgain(ProviderAccount account, string why)
    {
        typed.Add(account);
        explanation.Need<TextLocalizer>().UpdateKey(why);
        name.text = account.Name;
        secret.text = "";
        secret.Activate();
    }

    /// <summary>
    /// Spaces around the name do not count, so " Al " has two characters and is too short. The
    /// secret is taken exactly as typed.
    /// </summary>
    bool HasName => name.text.Trim().Length >= shortestName;

    void Check(string _) => button.Need<Button>().interactable = HasName && secret.text.Length >= shortestSecret;

    void AskForMore()
    {
        PopupManager.NotifyUserLoca("SIGN_IN_TOO_SHORT", $"{shortestName}", $"{shortestSecret}");
        (HasName ? secret : name).Activate();
    }

    void Answer(ProviderAccount? account)
    {
        // The field is emptied before the call, so a caller is answered only once. OnConfirm
        // relies on this: it answers with the account and then calls Close, whose null finds
        // nobody waiting.
        var waiting = answer;
        answer = null;
        waiting?.Invoke(account);
    }

    void OnConfirm()
    {
        var account = new ProviderAccount(name.text.Trim(), secret.text);
        // Name and secret must both match an earlier entry. If typed holds a name with "first" and
        // "second" is entered, that pair is added and asked for again; entering either of the two
        // next counts as repeated. A name that is not in the list passes straight through, not
        // marked as repeated.
        var isRepeated = typed.Contains(account);
        if (!isRepeated && typed.Exists(t => t.Name == account.Name))
        {
            AskAgain(account, "SIGN_IN_OTHER_SECRET");
            return;
        }
        NetworkHelper.instance.DisplayLoadingOverlay(true, true);
        Answer(account with { IsRepeated = isRepeated });
        Close();
    }

    public override void Close()
    {
        Answer(null);
        base.Close();
    }

    [Template("popup/provider")]
    static SceneObject Create()
    {
        var popup = new ProviderPopup();
        return new("Sign in", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(800, 570), Skin.Words(TextProvider.GetText("BIND_ACCOUNT_TITLE"), 50), closes: true)
                .With(popup.explanation, popup.name.owner, popup.secret.owner, popup.button),
        };
    }
}

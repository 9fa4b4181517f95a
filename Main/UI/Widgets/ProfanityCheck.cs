using System.Text.RegularExpressions;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.UI;

/// Checks a text that other players can read. The server is asked when the player pauses typing.
public sealed partial class ProfanityCheck : Component
{
    const float pause = 0.5f;

    readonly bool sanitize;
    readonly int min;
    public readonly InputField textField;

    // One of these signs is shown at the right of the field.
    readonly SceneObject loading;
    public readonly SceneObject ok;
    public readonly SceneObject error;

    public bool allowTag;

    /// Names have stricter rules than other texts.
    bool isName;

    string? last;
    string? current;
    string? err;
    Action<bool>? onCheck;

    ProfanityCheck(InputField textField, bool sanitize, int min, float beside)
    {
        this.textField = textField;
        this.sanitize = sanitize;
        this.min = min;
        loading = Sign("sign-clock");
        ok = Sign("badge-ok");
        error = Sign("badge").With(Skin.Text(Skin.Words("!", 30), RectTransform.Fill(0, 0, 0, 2)));
        textField.onValueChanged.Add(OnValueChanged);
        textField.onEndEdit.Add(OnEndEdit);
        Show(null);

        SceneObject Sign(string piece) =>
            new("Sign", RectTransform.At(Anchor.MiddleRight, -18 - beside, 2, 44, 44), new Piece(piece) { raycastTarget = false });
    }

    [GeneratedRegex("<.*>")]
    private static partial Regex Tag();

    public string Text
    {
        get => textField.text;
        set
        {
            textField.text = value;
            OnValueChanged(value);
        }
    }

    public void SetTextWithoutNotify(string text) => textField.SetTextWithoutNotify(text);

    public static string Sanitize(string text) => text.Replace("\n", "").Replace("\r", "").Trim();

    /// <param name="last">what stands there already; it is refused as no change</param>
    public void Init(string? last, Action<bool> onCheck) => (this.last, this.onCheck) = (last, onCheck);

    public void OnValueChanged(string text)
    {
        if (sanitize)
            text = Sanitize(text);
        if (text == current)
            return;
        // Nobody has written anything yet.
        var isUntouched = current == null && text.Length == 0;
        (err, current) = (null, text);
        Cancel(Ask);
        Show(null);
        onCheck?.Invoke(false);
        if (text.Length < min || text == last)
            Show(isUntouched ? null : error);
        else if (text.Length == 0)
        {
            Show(ok);
            onCheck?.Invoke(true);
        }
        else if (!allowTag && Tag().IsMatch(text))
        {
            err = "ERR_NAME_HAS_TAG";
            Show(error);
        }
        else
        {
            Show(loading);
            Delay(Ask, pause);
        }
    }

    void Show(SceneObject? sign)
    {
        foreach (var each in (ReadOnlySpan<SceneObject>)[loading, ok, error])
            each.Active = each == sign;
    }

    void Ask()
    {
        var asked = current!;
        Calls.CheckProfanity.Send(new() { text = asked }, result =>
        {
            if (!this.IsAlive() || current != asked)
                return;
            Show(null);
            if (!result.Succeeded(out ProfanityCheckResponse? answer))
                err = result.Reason;
            else if (answer.isProfane)
                Show(error);
            else if (isName && !PlainName.IsMatch(asked))
                Refuse(ServerError.ERR_NAME_HAS_TAG);
            else
            {
                Show(ok);
                onCheck?.Invoke(true);
            }
        });
    }

    /// The text is clean, but cannot be used for another reason.
    public void Refuse(string reason)
    {
        err = reason;
        Show(error);
    }

    public void OnEndEdit(string text)
    {
        if (sanitize && Sanitize(text) is var clean && clean != text)
            Text = clean;
    }

    /// Tells the player why the text is refused.
    public void Notify()
    {
        if (min > 0 && (current?.Length ?? 0) < min)
        {
            PopupManager.NotifyUserLoca("ERR_NAME_TOO_SHORT", min.ToString());
            // There may be other fields, which are long enough.
            textField.Activate();
        }
        else if (loading.Active)
            PopupManager.NotifyUserLoca("NAME_IS_BEING_READ");
        else
            PopupManager.NotifyUserLoca(current == last ? "ERR_NAME_SAME" : err ?? "ERR_NAME_IS_BAD");
    }

    /// A text field with the result of the check at its right. <paramref name="beside"/> leaves room for another part there.
    public static SceneObject Create(
        RectTransform rect,
        out ProfanityCheck check,
        int limit,
        string hintKey = "",
        bool multiline = false,
        int min = 3,
        float beside = 0,
        bool isName = false
    )
    {
        var field = TextInput.Create(rect, out var input, hintKey, multiline, right: 74 + beside);
        input.characterLimit = limit;
        check = new(input, !multiline, min, beside) { isName = isName };
        return field.With(check.loading, check.ok, check.error, new SceneObject("Check", check));
    }
}

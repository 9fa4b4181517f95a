/*
 * Asks for one to five stars and sends the choice through TrackingManager. ShowIfUnrated opens one
 * of two variants, which share this class and differ in their text. Choose has to come first,
 * since it enables the rate button; OnRateButton then marks the game as rated, sends the stars and
 * hands the result to OnAppRated, which closes the popup or shows an error. OnLaterButton closes
 * it without a rating.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// Asks the player to rate the game, once for each version.
public sealed class RatingPopup : BasePopup
{
    const int mostStars = 5;

    readonly Toggle dontShowAgainToggle = SwitchView.Create(Skin.At(235, 326, 124, 64));
    readonly SceneObject rateButton;
    readonly Piece[] stars = [.. Enumerable.Range(0, mostStars).Select(_ => new Piece("star-off"))];

    /// <summary>
    /// 0 until a star is pressed, and OnRateButton does nothing as long as it is.
    /// </summary>
    int chosen;
    /// <summary>
    /// Set by the first accepted press on the rate button and not reset, so a rating is sent once
    /// and the later button has no effect afterwards.
    /// </summary>
    bool rating;

    RatingPopup()
    {
        rateButton = Skin.Button("RATING_POPUP_RATE", Tone.Green, OnRateButton, Skin.At(442, 412, 352, 108));
        rateButton.Need<Button>().interactable = false;
        dontShowAgainToggle.isAside = true;
    }

    /// Players who have rated an earlier version see another text.
    public static void ShowIfUnrated()
    {
        var rated = UserHelper.GetGameRated();
        // A rating stored for another version does not count, so the question returns after an
        // update.
        if (rated != Versioning.GetGameVersion())
            Navigation.OpenPopup(new(SceneType.MENU, rated.Length > 0 ? ScreenType.RATING_UPDATE_POPUP : ScreenType.RATING_POPUP));
    }

    public void Choose(int count)
    {
        chosen = count;
        rateButton.Need<Button>().interactable = true;
        // Choosing 3 lights indexes 0 to 2 and darkens 3 and 4, so a lower choice also takes stars
        // back.
        foreach (var (i, star) in stars.Index())
            star.Name = i < count ? "star-on" : "star-off";
    }

    public void OnLaterButton()
    {
        if (rating)
            return;
        // Marks the game as rated although no stars are sent, which keeps ShowIfUnrated quiet
        // until the version changes.
        if (dontShowAgainToggle.isOn)
            UserHelper.SetGameRated();
        Track(UiActionType.CLOSE);
        Close();
    }

    /// Saved before the rating is sent, so that a failure does not lead to another question.
    public void OnRateButton()
    {
        if (rating || chosen == 0)
            return;
        rating = true;
        UserHelper.SetGameRated();
        OnAppRated(TrackingManager.TrackRating(chosen));
    }

    public void OnAppRated(bool success)
    {
        // Records the press on the button, whether or not the rating could be sent.
        Track(UiActionType.OK);
        if (!success)
        {
            // This popup stays open behind the error and closes together with it.
            GenericErrorPopup.ShowError("RATING_POPUP_ERROR", "RATING_POPUP_ERROR", true, _ => Close());
            return;
        }
        Close();
        PopupManager.NotifyUserLoca("RATING_POPUP_THANKS");
    }

    /// <summary>
    /// The screen type tells the two variants apart in the tracking. It needs data, so the popup
    /// must have been opened through navigation.
    /// </summary>
    void Track(UiActionType action) => TrackingManager.TrackPopup(data!.screenType, action, Navigation.GetStringNavigation(true));

    [Template("popup/RATING_POPUP")]
    static SceneObject Create() => Create("RATING_POPUP_TEXT");

    [Template("popup/RATING_UPDATE_POPUP")]
    static SceneObject CreateForUpdate() => Create("RATING_UPDATE_POPUP_TEXT");

    static SceneObject Create(string text)
    {
        var popup = new RatingPopup();
        var sky = new SceneObject("Stars", Skin.At(80, 176, 700, 130));
        // Each round has its own i, so each button keeps its number: index 0 calls Choose(1).
        // Stars are 126 wide at steps of 138, so the fifth ends at 688 of 700.
        foreach (var (i, star) in popup.stars.Index())
            sky.Add(
                new SceneObject(
                    $"Star{i + 1}",
                    Skin.At(10 + i * 138, 0, 126, 126),
                    star,
                    new Button(() => popup.Choose(i + 1)),
                    new GenericButtonSFX(GenericButtonSfxEnum.Select)
                )
            );
        return new("Rating", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(860, 570), Skin.Words(Records.Core.TextProvider.GetText("RATING_POPUP_TITLE"), 50))
                .With(
                    Skin.Text(Skin.Sentence("", 30), Skin.At(60, 76, 740, 84), text),
                    sky,
                    popup.dontShowAgainToggle.owner,
                    Skin.Text(Skin.Sentence("", 28, align: HorizontalAlignment.Left), Skin.At(385, 322, 420, 72), "RATING_POPUP_NEVER"),
                    new SwitchWords(popup.dontShowAgainToggle).Over(Skin.At(385, 322, 420, 72)),
                    Skin.Button("RATING_POPUP_LATER", Tone.Blue, popup.OnLaterButton, Skin.At(66, 412, 352, 108)),
                    popup.rateButton
                ),
        };
    }
}

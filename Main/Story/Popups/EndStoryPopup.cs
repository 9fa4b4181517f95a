/*
 * Shows a closing message with a link in its text. ShowOnce checks and sets a flag in UserHelper
 * before it opens the popup by its screen type. Init writes the text through SetURL, and a press
 * on the link leads to its address or to the rating popup.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Story;

/// Tells that there are no more battles of the story yet. Its text has a link for feedback.
public sealed class EndStoryPopup : BasePopup, IPointerClick
{
    readonly Label description = Skin.Sentence("", 34);

    /// Opens only once for each account.
    public static BasePopup? ShowOnce()
    {
        // Callers must expect null; PostBattleEventManager then has nothing to wait for.
        if (UserHelper.IsEndStoryPopupShown())
            return null;
        UserHelper.SetEndStoryPopupShown();
        return Navigation.OpenPopup(new(SceneType.MENU, ScreenType.END_STORY_POPUP));
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        SetURL("");
    }

    /// <summary>
    /// Writes the whole sentence anew. The opening and closing tags are arguments, so the
    /// translated text decides which words form the link.
    /// </summary>
    public void SetURL(string url) =>
        description.text = TextProvider.GetText("POPUP_END_STORY", $"<link=\"{url}\"><b><u>", "</u></b></link>");

    /// Without a link the game shows its own rating popup.
    public void OnPointerClick(PointerEvent e)
    {
        // Presses beside the link find nothing and are ignored.
        if (description.FindLinkOnScreen(e.pressPosition) is not { } url)
            return;
        if (url.Length > 0)
            GameManager.OpenUrl(url);
        else
            Navigation.OpenPopup(new(SceneType.MENU, ScreenType.RATING_POPUP));
    }

    [Template("popup/END_STORY_POPUP")]
    static SceneObject Create()
    {
        var popup = new EndStoryPopup();
        return new("EndStory", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(900, 520), Skin.Words(TextProvider.GetText("POPUP_END_STORY_TITLE"), 50))
                .With(
                    new SceneObject("Description", RectTransform.Fill(70, 70, 80, 180), new Image { color = Color.Clear })
                    {
                        new SceneObject("Text", RectTransform.Fill(), popup.description),
                    },
                    Skin.CloseButton("BUTTON_OK", Tone.Green, RectTransform.At(Anchor.LowerCenter, 0, 54, 360, 112))
                ),
        };
    }
}

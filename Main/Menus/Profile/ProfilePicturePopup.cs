/*
 * Lets the player pick a profile picture and saves it on the way out. Init makes a button for each
 * record that is unlocked or may be shown locked. Select moves the mark locally without a request.
 * OnReturnButton compares selected with saved and sends the change if they differ; the popup
 * closes after success and stays open after an error.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Profile;

/// Chooses the profile picture: unlocked ones first, then locked ones. Closing saves the choice.
public sealed class ProfilePicturePopup : BasePopup
{
    const string title = "PLAYER_ICON_TITLE";

    public readonly ScrollView pictures = Skin.Scroll(
        RectTransform.Fill(),
        false,
        new GridLayout
        {
            cellSize = new(276, 330),
            spacing = new(20, 0),
            padding = new(34, 30, 14, 20),
        }
    );

    /// Fills the empty place after the last picture.
    readonly SceneObject visitor = Skin.Figure("brackle", Skin.At(1130, 660, 0, 0), 0.95f, looksBack: true);

    /// <summary>
    /// By the internalId of the record. Locked pictures are in here too, hidden ones that are still
    /// locked are not.
    /// </summary>
    readonly Dictionary<int, ProfilePictureButton> buttonList = [];

    /// The saved picture; 0 when the player does not own it.
    int saved;
    int selected;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var (current, owned) = (UserInfo.Get().ProfilePicture, 0);
        foreach (var data in GameDataManager.Current!.registryProfilePicture.Records)
        {
            // Null means that nothing is missing, so the picture is unlocked.
            var missing = data.Missing(PlayerFacts.Current);
            if (missing != null && data.hide)
                continue;
            var id = data.internalId;
            var button = buttonList[id] = ProfilePictureButton.Create();
            pictures.content.owner.Add(button.owner);
            if (missing == null)
            {
                // Moves the button behind the owned ones placed so far. With the records A locked,
                // B owned and C owned, B goes to place 0 and C to place 1, which leaves B, C, A.
                button.owner.SiblingIndex = owned++;
                button.InitOwned(id == current, data.picture!, () => Select(id));
                if (id == current)
                    saved = selected = id;
                continue;
            }
            var (words, goal) = (TextProvider.GetText(data.unlockLoca), missing.GetGoalText());
            // A press on a locked picture explains the goal and leaves the selection alone.
            button.InitLocked(data.picture!, () => PopupManager.NotifyUser($"{words} {goal}"), words, goal);
        }
        // Four cells take 4 * 276 + 3 * 20 = 1164 of the 1256 width, so eight pictures fill two
        // rows and leave no room for the figure.
        visitor.Active = buttonList.Count < 8;
    }

    void Select(int id)
    {
        if (selected == id)
            return;
        // The lookup may find nothing: selected is 0 while no owned picture is marked, and
        // Select(saved) can go back to that state.
        if (buttonList.TryGetValue(selected, out var old))
            old.Selected = false;
        if (buttonList.TryGetValue(id, out var now))
            now.Selected = true;
        selected = id;
    }

    public override void OnReturnButton()
    {
        if (selected == saved || isClosing)
        {
            base.OnReturnButton();
            return;
        }
        // Kept apart, because selected can still change while the request is running.
        var wanted = selected;
        Calls.ChangePicture.Send(
            new() { pictureId = wanted },
            result =>
            {
                // A failed result still counts as success when the user info already holds the
                // wanted picture.
                if (!result.Succeeded(out _) && UserInfo.Get().ProfilePicture != wanted)
                {
                    // Confirming the error puts the mark back on the saved picture.
                    result.Tell(title, ("PROFILE_PICTURE_ERROR_TEXT", TextProvider.GetText(result.Reason)), () => Select(saved));
                    return;
                }
                UserInfo.Get().ProfilePicture = saved = wanted;
                SoundAssets.Play("signed");
                // An open ProfilePopup of the player listens for this and swaps its picture.
                NotificationManager.Post(
                    new PictureNotification { asset = new(GameDataManager.Current!.registryProfilePicture.Find(wanted)?.picture?.Key) },
                    true
                );
                // Marks the picture for the public profile, whose upload ProfilePopup.Close
                // starts.
                UserGeneratedContentHelper.SetDirty(UGCDataDirty.PictureId);
                base.OnReturnButton();
            },
            canRetry: false
        );
    }

    [Template("popup/PROFILE_PICTURE_POPUP")]
    static SceneObject Create()
    {
        var popup = new ProfilePicturePopup();
        return new("Pictures", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1340, 790, 0, 35), Skin.Words(TextProvider.GetText(title), 50), closes: true)
                .With(
                    Skin.Framed(
                        Skin.At(42, 60, 1256, 688),
                        Skin.Art("hall-wall", Skin.At(-172, -100, 1600, 900)),
                        new SceneObject(
                            "Light",
                            Skin.At(240, -50, 700, 700),
                            new Piece("glow") { raycastTarget = false, color = Color.White.WithAlpha(0.3f) }
                        ),
                        popup.visitor,
                        popup.pictures.owner
                    )
                ),
        };
    }
}

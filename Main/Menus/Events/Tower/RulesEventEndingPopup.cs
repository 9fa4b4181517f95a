/*
 * Shows the closing popup of an event whose battles are over, with the player's place and the time
 * left. Create lays out the window around the labels and icon that the popup owns, and Init then
 * fills them from the event in the navigation data. Describe writes the sentence that can change:
 * it runs once at once and then on a repeating timer, while a rank refresh requested in Init may
 * bring a newer place that a later run picks up.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// Tells that the battles of an event are over, with the player's place and how long the shop stays open.
public sealed class RulesEventEndingPopup : BasePopup
{
    readonly Label titlePopup = Skin.Words("", 56);
    readonly Label title = Skin.Print("", 46, smallest: 30);
    readonly Label description = Skin.Sentence("", 34, smallest: 24);
    readonly LoadedImage icon = LoadedImage.Create(Skin.At(360, 70, 180, 180));
    /// <summary>
    /// The last known place. It stays 0 until a rank arrives, and 0 selects the text without a
    /// place.
    /// </summary>
    int place;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = ((RulesEventEndingLayerData)navigationData).eventData;
        titlePopup.text = TextProvider.GetText("EVENT_HERO_ENDING_POPUP_TITLE");
        title.text = TextProvider.GetText("EVENT_HERO_ENDING_TITLE", TextProvider.GetText(record.EventName));
        icon.LoadIcon(record.eventSharedData.icon);
        Describe(record);
        // The first call above fills the text without waiting; the repeats keep the remaining time
        // moving and pick up the refreshed rank.
        Repeat(() => Describe(record), 1, 1);
        // The known place may be hours old.
        if (record is RulesEventData rules)
            UserInfo.Get().EventHistoryManager.RefreshEventCurrentRanks(rules);
    }

    /// <summary>
    /// A negative or missing rank leaves the earlier place standing, so a refresh in progress does
    /// not blank it: after 12, an answer of -1 still shows 12.
    /// </summary>
    void Describe(EventData record)
    {
        // Below 0 while it is being requested.
        if (EventRankWidget.GetRanks(record as RulesEventData).Player is >= 0 and var now)
            place = now;
        var left = UserInfo.Get().EventHistoryManager.GetRemainingTime(record.internalId) ?? "";
        description.text =
            place > 0
                ? TextProvider.GetText("EVENT_HERO_ENDING_DESCRIPTION", $"{place}", left)
                : TextProvider.GetText("EVENT_HERO_ENDING_NO_PLACE", left);
    }

    [Template("popup/HERO_EVENT_ENDING")]
    static SceneObject Create()
    {
        var popup = new RulesEventEndingPopup();
        var rays = new SceneObject("Rays", Skin.Middle(360, 360, 0, -135), new Piece("rays") { raycastTarget = false }, new SlowTurn());
        var ending = new SceneObject("Ending", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(900, 590, 0, 30), popup.titlePopup, true)
                .With(
                    rays,
                    popup.icon.owner,
                    Skin.Text(popup.title, Skin.At(70, 262, 760, 64)),
                    Skin.Text(popup.description, Skin.At(90, 330, 720, 96)),
                    Skin.CloseButton("BUTTON_OK", Tone.Green, Skin.At(290, 440, 320, 106), 50)
                ),
        };
        // Above the paper, and behind the ribbon.
        rays.SiblingIndex = 2;
        return ending;
    }
}

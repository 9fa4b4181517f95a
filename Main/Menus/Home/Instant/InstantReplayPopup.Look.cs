/*
 * Builds the window of the instant fight popup: the row of fight buttons, the offer of another
 * round and the panel with the remaining count. The constructor makes the parts with empty texts,
 * and Look puts them under the root object that carries the popup itself. The fights and the offer
 * lie in the same area, so the popup shows one and hides the other.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Instant;

public partial class InstantReplayPopup
{
    /// <summary>
    /// Configured numbers of fights beyond the third get no button.
    /// </summary>
    const int places = 3;

    readonly Label titlePopup = Skin.Words("", 56);
    readonly Label numberOfRemainingBattle = Skin.Print("", 50);
    readonly List<InstantFightButton> instantFightButtons = [];
    readonly CostButton refreshButton;
    readonly UiTimer uiTimer;
    readonly SceneObject remainingBattleContent;
    readonly SceneObject replayObject;
    readonly SceneObject refreshObject;

    public InstantReplayPopup()
    {
        isUnderHeader = true;
        remainingBattleContent = Skin.Art("panel-inset", Skin.At(250, 76, 480, 84))
            .With(
                Skin.Text(Skin.Sentence("", 32, Skin.Ink, 22, HorizontalAlignment.Left), Skin.At(30, 14, 340, 56), "INSTANT_FIGHTS_LEFT"),
                Skin.Text(numberOfRemainingBattle, Skin.At(376, 12, 84, 60))
            );
        replayObject = new("Fights", Skin.At(48, 192, 882, 280));
        for (var i = 0; i < places; i++)
        {
            // A step of 298 leaves a gap of 12; the third button starts at 596 and ends at 882,
            // the width of the row.
            replayObject.Add(InstantFightButton.Create(Skin.At(i * 298, 0, 286, 280), out var button));
            instantFightButtons.Add(button);
        }
        // The same label is handed to the timer and placed in the refresh view below.
        var time = Skin.Print("", 50, wrap: false);
        uiTimer = new() { timerText = time };
        refreshObject = new("Refresh", Skin.At(48, 180, 884, 300), uiTimer)
        {
            Skin.Text(Skin.Sentence("", 32, smallest: 24), Skin.At(60, 0, 764, 84), "MIRROR_INSTANT_FIGHT_REFRESH_DESC"),
            Skin.Art("sign-clock", Skin.At(308, 92, 60, 60)),
            Skin.Text(time, Skin.At(372, 90, 216, 64)),
            CostButton.Create("MIRROR_POLISH", Tone.Green, OnRefreshButton, Skin.At(212, 170, 460, 120), out refreshButton, 50),
        };
    }

    protected SceneObject Look() =>
        new("InstantFights", RectTransform.Fill(), this)
        {
            Skin.Window("Window", Skin.Middle(980, 530, 0, 5), titlePopup, true).With(remainingBattleContent, replayObject, refreshObject),
        };

    [Template("popup/INSTANT_FIGHT_POPUP")]
    static SceneObject Create() => new InstantReplayPopup().Look();
}

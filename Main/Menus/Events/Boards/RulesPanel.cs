/*
 * Shows the title, subtitle and rules text of an event above a clock with the time left. The
 * constructor builds all objects once, Init fills in the texts and gives the timer its event, and
 * Open and Close only switch the page on and off.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The rules of an event, and its remaining time.
public sealed class RulesPanel : Component, IRulesRewardsPanel
{
    readonly Label title = Skin.Print("", 58, wrap: false, smallest: 34);
    readonly Label subTitle = Skin.Sentence("", 34, smallest: 22);
    readonly Label rules = Skin.Sentence("", 42, Skin.Ink, smallest: 22);
    readonly HeroEventTimer timer;

    public RulesPanel()
    {
        rules.paragraphSpace = 16;
        var time = Skin.Words("", 40, wrap: false, smallest: 24);
        // Kept in a local because it is needed twice: as the container of the timer, and as a
        // child of the timer's object in the tree below.
        var clock = new SceneObject("Time", Skin.AtBottom(362, 100, 460, 84), new Piece("panel-dusk") { raycastTarget = false })
        {
            new SceneObject("Middle", RectTransform.Fill(20, 20, 0, 8), new Row { spacing = 16, childAlignment = Anchor.MiddleCenter })
            {
                Skin.Art("sign-clock", Skin.Middle(50, 50)),
                new SceneObject("Left", Skin.Middle(40, 50), time),
            },
        };
        // The inner timer writes into the label made above. The outer one receives the event
        // later, in Init.
        timer = new()
        {
            timer = new() { timerText = time, container = clock },
        };
        // The notice and the rules text use Column and so grow with the height of the window. The
        // title keeps its place from the top, while the castle and the clock hang from the bottom.
        new SceneObject("Rules", RectTransform.Fill())
        {
            Skin.Art("notice", RulesRewardsMenu.Column(76, 226, 1032, 62)),
            new SceneObject("Castle", Skin.AtBottom(700, 72, 400, 376), new RectMask())
            {
                new SceneObject(
                    "Towers",
                    Skin.At(0, 0, 420, 420),
                    new Piece("castle") { raycastTarget = false, color = Color.White.WithAlpha(0.16f) }
                ),
            },
            new SceneObject("Title", Skin.At(112, 264, 960, 76), title),
            new SceneObject("SubTitle", Skin.At(112, 340, 960, 48), subTitle),
            new SceneObject("Line", Skin.At(392, 398, 400, 4), new Image { color = Color.Hex("#D9A56A"), raycastTarget = false }),
            new SceneObject("Text", RulesRewardsMenu.Column(132, 414, 920, 196), rules),
            new SceneObject("Timer", RectTransform.Fill(), timer) { clock },
        }.Add(this);
    }

    public string TabKey => "EVENT_SUMMARY_TAB";
    public float ScrollValue => 1;

    public void Init(RulesEventData happening)
    {
        title.text = TextProvider.GetText(happening.RulesTitleKey);
        subTitle.text = TextProvider.GetText(happening.RulesSubtitleKey);
        rules.text = TextProvider.GetText(happening.RulesKey);
        // The clock is a child of the timer's object, so switching off that object hides both. A
        // tutorial event is never handed to the timer.
        if (happening.eventSharedData.isTutorial)
            timer.owner.Active = false;
        else
            timer.customEventData = happening;
    }

    /// <summary>
    /// Nothing on this page scrolls, so the value is ignored and ScrollValue is a constant.
    /// </summary>
    public void Open(float scrollValue) => owner.Active = true;

    public void Close() => owner.Active = false;
}

/*
 * Shows the page for a lost or forfeited battle and the two ways on from it. Build creates the
 * widgets and the retry button, and Init later sets the texts, plays the jingle and works out
 * whether a retry is possible. RetryBattle starts the same battle again, while OnButtonMap uses
 * WayBack to find the menu that fits the battle mode.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// The battle was lost or given up. The player can return to the previous menu or try again.
public sealed class UiDefeat(BattleResultScreen screen) : Component
{
    readonly TextLocalizer title = new("BATTLE_DEFEAT");
    readonly TextLocalizer text = new("BATTLE_DEFEAT_TEXT");
    RetryButton? retry;
    bool goBackRegistered;

    BattleResultData Record => screen.Record;

    public void Init()
    {
        // The localizers start with the defeat texts, so only a forfeit has to change them.
        if (Record.result == BattleResultData.Result.FORFEIT)
        {
            title.UpdateKey("BATTLE_FORFEIT_TITLE");
            text.UpdateKey("BATTLE_FORFEIT_TEXT");
        }
        SoundManager.instance.PlayJingle(BattleSounds.Of("jingle-defeat"));
        RefreshRetry();
    }

    public void RefreshRetry()
    {
        var config = Record.battleConfig;
        // A lost castle battle cannot be repeated, whatever its configuration says. A forfeited
        // one falls through to CanRetry like the other modes.
        var block =
            config.battle.mode == BattleModeEnum.CASTLE && Record.result == BattleResultData.Result.DEFEAT ? "RETRY_CASTLE_LOST"
            : config.CanRetry() ? null
            : "RETRY_NOT_AVAILABLE";
        // The button exists only after Build, hence the null check.
        retry?.Init(config, block == null ? null : TextProvider.GetText(block));
    }

    /// <summary>
    /// Hands over RefreshRetry as callback, so that StartBattle can have price and limits of the
    /// button worked out again.
    /// </summary>
    public void RetryBattle() => Record.battle.StartBattle(RefreshRetry);

    public void OnButtonMap()
    {
        if (goBackRegistered)
            return;
        // Never reset here, so a double press or a return press after the button navigates only
        // once.
        goBackRegistered = true;
        var (target, useHistory) = WayBack();
        Navigation.ForceBackScene(target, useHistory);
        SoundManager.instance.StopJingle();
    }

    /// The screen that leads to battles of this kind, and whether to return to its entry in the history.
    (NavigationLayerData Target, bool UseHistory) WayBack()
    {
        var isEventCastle = UserInfo.Get().CastleHistoryManager.currentCastleType == CastleType.EVENT;
        // The guarded castle arm must stand before the plain one, or an event castle would lead to
        // the normal castle screen. Modes without an arm of their own lead to the home screen.
        return Record.battleConfig.battle.mode switch
        {
            BattleModeEnum.MIRROR => (new(SceneType.MENU, ScreenType.MIRROR), true),
            BattleModeEnum.MAGIC_BEAN => (new(SceneType.MENU, ScreenType.MAGIC_BEAN), true),
            BattleModeEnum.CASTLE when isEventCastle => (new EventMenuNavigationData(ScreenType.HERO_EVENT_MENU), true),
            BattleModeEnum.CASTLE => (new WithinCastle(ScreenType.CASTLE), false),
            BattleModeEnum.FARMING => (
                new MiningEventNavigationData(UserInfo.Get().EventHistoryManager.GetCurrentEventData() as MiningEventData),
                false
            ),
            BattleModeEnum.SPECIAL => (new EventMenuNavigationData(ScreenType.SPECIAL_EVENT_MENU), false),
            _ => (new(SceneType.MENU, ScreenType.HOME), true),
        };
    }

    /// <summary>
    /// Has to run before Init, which BattleResultScreen ensures by building in Create. Passing this
    /// component to the root object makes that object its owner, which the screen switches on or
    /// off.
    /// </summary>
    public SceneObject Build()
    {
        var blot = LoadedSkeleton.Create("figures/blot", RectTransform.At(Anchor.UpperCenter, 0, -392, 10, 10), out var figure);
        blot.localScale = new(1.9f);
        figure.Play("Idle", true);
        // Low enough for a message above its title.
        var window = Skin.Window("Window", Skin.Middle(980, 620, 0, 58))
            .With(
                Skin.Art("ribbon-blue", RectTransform.At(Anchor.UpperCenter, 0, 68, 620, 106))
                    .With(new SceneObject("Title", RectTransform.Fill(90, 90, 0, 24), Skin.Words("", 66), title)),
                new SceneObject("Text", Skin.At(90, 70, 800, 100), Skin.Sentence("", 34), text),
                Skin.Art("ink-splash", Skin.At(242, 178, 496, 260)),
                blot,
                new SceneObject("Ways", Skin.At(40, 458, 900, 120), new Row { spacing = 18, childAlignment = Anchor.MiddleCenter })
                {
                    Skin.Button("BATTLE_TO_MAP", Tone.Blue, OnButtonMap, Skin.Middle(280, 120), 46),
                    RetryButton.Create(Tone.Honey, RetryBattle, Skin.Middle(300, 120), 54, out retry),
                }
            );
        return new("Defeat", RectTransform.Fill(), this) { window };
    }
}

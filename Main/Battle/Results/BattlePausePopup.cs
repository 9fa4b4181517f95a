/*
 * Shows the menu of a paused battle and the retry button that the defeat page uses too. The
 * popup's constructor lays out the window before any battle is known, so its button callbacks look
 * up the battle only when pressed. Init then adapts the buttons to the battle at hand. RetryButton
 * keeps either a price or a reason for refusal, and Show draws it again when the player's items
 * change.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

public sealed class BattlePauseData(BattleRunner battle) : NavigationLayerData(SceneType.BATTLE, ScreenType.BATTLE_PAUSE_POPUP)
{
    public readonly BattleRunner battle = battle;
}

/// Pauses the battle. The player can resume, retry or leave it.
public sealed class BattlePausePopup : BasePopup
{
    readonly SceneObject window;
    public readonly Button forfeitButton;
    readonly SceneObject reportButton;
    readonly RetryButton retry;

    /// <summary>
    /// Needs the navigation data, so Init reads it only after base.Init, and the constructor only
    /// inside lambdas.
    /// </summary>
    BattleRunner Battle => ((BattlePauseData)data!).battle;

    BattlePausePopup()
    {
        var forfeit = Skin.Button("BATTLE_FORFEIT", Tone.Rose, () => Battle.ForfeitBattle(), Skin.At(50, 412, 250, 120), 44);
        forfeitButton = forfeit.Need<Button>();
        var resume = Skin.Button("BATTLE_RESUME", Tone.Green, OnResumeBattleButton, Skin.At(606, 412, 284, 120), 50);
        resume.Need<Button>().isMain = true;
        reportButton = Skin.Button(
            "BATTLE_SEND_LOG",
            Tone.Blue,
            OnSaveBattleRequestButton,
            Skin.AtBottom(24, 24, 270, 90),
            32,
            "menus/BattleLog"
        );
        window = Skin.Window("Window", Skin.Middle(940, 590, 0, 5), Skin.Words(TextProvider.GetText("BATTLE_PAUSE"), 60))
            .With(
                SettingRows.Music(Skin.At(50, 80, 840, 92)),
                SettingRows.Effects(Skin.At(50, 184, 840, 92)),
                SettingRows.Switch(
                    "sign-auto",
                    "BATTLE_KEEP_AUTO",
                    Skin.At(50, 288, 840, 92),
                    UserHelper.GetAutoModeKeepForBattleSave(),
                    UserHelper.SetAutoModeKeepForBattleSave
                ),
                forfeit,
                RetryButton.Create(Tone.Blue, () => Battle.RetryBattle(), Skin.At(318, 412, 270, 120), 42, out retry),
                resume
            );
        // A press that was meant for the battle must not end it.
        forfeitButton.isDear = retry.cost.isDear = true;
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var config = Battle.LaunchConfig;
        // A battle whose end is registered can be neither forfeited nor retried from here.
        var isOver = Battle.IsEndRegistered();
        forfeitButton.interactable = !isOver;
        // The first reason that applies wins: the battle is over, then its configuration forbids a
        // retry. Null leaves the decision to the further checks in RetryButton.Init.
        retry.Init(
            config,
            isOver ? TextProvider.GetText("RETRY_CASTLE_LOST")
                : config.CanRetry() ? null
                : TextProvider.GetText("RETRY_NOT_AVAILABLE")
        );
    }

    public void OnResumeBattleButton() => Close();

    /// Sends the log of the battle so far.
    public void OnSaveBattleRequestButton() => Battle.SaveReplay("");

    [Template("popup/BATTLE_PAUSE_POPUP")]
    static SceneObject Create()
    {
        var popup = new BattlePausePopup();
        // The log button is a sibling of the window, so its place counts from the full-screen
        // root.
        return new("Pause", RectTransform.Fill(), popup) { popup.window, popup.reportButton };
    }
}

/// Restarts the battle for its price, or shows why this is not possible.
public sealed class RetryButton : Component
{
    public required CostButton cost;

    List<Cost> costs = [];
    string? blocked;

    public void Init(BattleLaunchConfig config, string? reason)
    {
        var battle = config.battle;
        (costs, blocked) = (battle.costs, reason);
        // Null for a battle whose event data is no energy event.
        cost.Event = config.eventData as IEnergyEvent;
        // Unfinished first steps replace even a reason from the caller, while the limit on battles
        // is checked only if there is no reason yet. Either of the two flags is enough to lift the
        // first block.
        if (!UserInfo.Get().Guidance.AreFirstStepsDone && !UserHelper.IsFtueFinished())
            blocked = TextProvider.GetText("RETRY_FTUE_INCOMPLETE");
        else if (blocked == null && !User.instance.UserInfo.BattleHistoryManager.CanStart(battle))
            blocked = TextProvider.GetText("RETRY_MAX_BATTLE");
        Show();
    }

    /// <summary>
    /// A blocked button gets its reason and no price; otherwise it gets the price and a null
    /// reason.
    /// </summary>
    void Show() => cost.ButtonUpdateUI(blocked == null ? costs : null, blocked);

    /// A press without enough energy offers more.
    protected override void OnEnable() => this.ListenWhileEnabled(_ => Show(), Notification.Type.ITEM_VISUAL_UPDATE);

    /// <summary>
    /// The caller must still call Init on the returned component, since until then the price list
    /// is empty and nothing is blocked.
    /// </summary>
    public static SceneObject Create(Tone tone, Action press, RectTransform rect, float size, out RetryButton retry)
    {
        var made = CostButton.Create("BATTLE_RETRY", tone, press, rect, out var cost, size);
        made.Add(retry = new() { cost = cost });
        return made;
    }
}

/*
 * Hosts the victory and defeat pages and shows one of them. Create builds both, and Init activates
 * the one that fits the result before starting it. The continue button and the return button of a
 * victory both end in OnContinue, while a defeat leaves through UiDefeat.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The result of a battle: either the rewards or the defeat.
public sealed class BattleResultScreen : BasePopup
{
    readonly UiVictory uiVictory;
    readonly UiDefeat uiDefeat;
    bool continueRegistered;

    public BattleResultData Record => (BattleResultData)data!;

    BattleResultScreen()
    {
        genericSoundOnAppear = GenericButtonSfxEnum.None;
        uiVictory = new(this);
        uiDefeat = new(this);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        // Must come first, because Record reads the navigation data.
        base.Init(navigationData);
        canClickToClose = false;
        var won = Record.result == BattleResultData.Result.VICTORY;
        uiVictory.owner.Active = won;
        uiDefeat.owner.Active = !won;
        if (won)
            uiVictory.Init();
        else
            uiDefeat.Init();
    }

    /// The first press shows all rewards at once, the next one leaves the screen.
    public void OnContinue()
    {
        // Once leaving has begun, further presses end here too, so neither the navigation nor
        // onWin can run twice.
        if (!uiVictory.CanClose() || continueRegistered)
        {
            uiVictory.Skip();
            return;
        }
        continueRegistered = true;
        Navigation.NavigationGoBack();
        Record.battleConfig.onWin?.Invoke();
    }

    public override void OnReturnButton()
    {
        if (uiVictory.owner.Active)
            OnContinue();
        else
            uiDefeat.OnButtonMap();
    }

    [Template("popup/BATTLE_RESULT")]
    static SceneObject Create()
    {
        var popup = new BattleResultScreen();
        return new("Result", RectTransform.Fill(), popup) { popup.uiVictory.Build(), popup.uiDefeat.Build() };
    }
}

using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The end of a battle: chest and rewards, or a page full of ink.
public sealed class BattleResultScreen : BasePopup
{
    public required UiVictory uiVictory;
    public required UiDefeat uiDefeat;
    bool continueRegistered;

    public BattleResultData Record => (BattleResultData)data!;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        canClickToClose = false;
        var won = Record.result == BattleResultData.Result.VICTORY;
        uiVictory.owner.SetActive(won);
        uiDefeat.owner.SetActive(!won);
        if (won)
            uiVictory.Init(Record);
        else
            uiDefeat.Init(Record);
    }

    /// First it hurries the chest along, then it leaves.
    public void OnContinue()
    {
        if (!uiVictory.CanClose() || continueRegistered)
        {
            uiVictory.Skip();
            return;
        }
        continueRegistered = true;
        SceneFieldManager.instance!.NavigationGoBack();
        Record.battleConfig.onWin?.Invoke();
    }

    public override void OnReturnButton()
    {
        if (uiVictory.owner.ActiveSelf)
            OnContinue();
        else
            uiDefeat.OnButtonMap();
    }

    [Template("popup/BATTLE_RESULT")]
    static SceneObject Create()
    {
        BattleResultScreen popup = null!;
        SceneObject victory = UiVictory.Create(() => popup.OnContinue(), out var won),
            defeat = UiDefeat.Create(out var lost);
        popup = new()
        {
            uiVictory = won,
            uiDefeat = lost,
            genericSoundOnAppear = GenericButtonSfxEnum.None,
        };
        return new("Result", RectTransform.Fill(), popup) { victory, defeat };
    }
}

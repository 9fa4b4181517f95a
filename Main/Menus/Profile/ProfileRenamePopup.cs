/*
 * Asks for a new name, checks it, and has the player confirm before the server is called. Allow
 * receives the verdict of the name check and sets the button; a press or Enter leads to
 * OnConfirmButton, which asks a question through Ask, and agreement leads to RenameUser. Success
 * ends in Sign, which tells the rest of the game and closes. A refused name reopens the popup with
 * that name in the field.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Profile;

public sealed class ProfileRenameNavigationLayerData(string baseName = "")
    : NavigationLayerData(SceneType.MENU, ScreenType.PROFILE_RENAME_POPUP)
{
    /// The text that is in the field at first.
    public readonly string baseName = baseName;
}

/// Changes the player's name. The first change is free.
public sealed class ProfileRenamePopup : BasePopup
{
    const string title = "PROFILE_RENAME_TITLE";

    static readonly int renamingCost = GameConstants.changeNameCost;

    readonly Label instructionText = Skin.Sentence("", 30);
    readonly ProfanityCheck profanity;
    readonly CostButton confirm;
    readonly TextBadge noCost = new(Skin.At(560, 272, 112, 54));
    /// <summary>
    /// Stays empty while the change is free, so the same cost checks serve both cases.
    /// </summary>
    readonly List<Cost> costs = [];
    /// <summary>
    /// The last verdict of the name check, which decides what Enter and a blocked press do.
    /// </summary>
    bool valid;

    /// Enter was pressed before the name was checked.
    bool confirmsWhenValid;

    ProfileRenamePopup()
    {
        ProfanityCheck.Create(Skin.At(84, 164, 632, 96), out profanity, 20, "PROFILE_NAME_HINT", isName: true);
        confirm = CostButton.Create("BUTTON_RENAME", Tone.Green, OnConfirmButton, Skin.At(150, 296, 500, 112), 50);
        // The blocked button still reacts, so that it can say what is in the way.
        confirm.states[(int)CostButton.State.CAN_NOT_BUY].onClick = OnBlockedClick;
    }

    static UserInfo Info => UserInfo.Get();

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var isFree = Info.NameChangedCount == 0;
        instructionText.text = TextProvider.GetText(isFree ? "PROFILE_RENAME_FREE_TEXT" : "PROFILE_RENAME_TEXT", renamingCost.ToString());
        if (!isFree && GameDataManager.Current!.GetCurrencyItemData(CurrencyEnum.HARD) is { } gems)
            costs.Add(new(gems, renamingCost));
        noCost.ChangeState(isFree ? TextBadge.BadgeState.FREE : TextBadge.BadgeState.NOTHING);
        // Blocks the button first; the check started below allows it once a name has passed.
        Allow(false);
        profanity.Init(Info.Name, Allow);
        // Set after profanity.Init, so that the name from a failed attempt replaces the current
        // one.
        if (navigationData is ProfileRenameNavigationLayerData { baseName.Length: > 0 } record)
            profanity.Text = record.baseName;
        profanity.textField.onEndEdit.Add(_ => OnEnter());
        profanity.textField.Activate();
    }

    void Allow(bool isValid)
    {
        // A null text leaves the state to the costs, while "-" is passed as long as the name is
        // not valid.
        confirm.ButtonUpdateUI(costs, (valid = isValid) ? null : "-");
        if (isValid && confirmsWhenValid)
            OnConfirmButton();
        // Cleared for either verdict, so an Enter on a refused name does not confirm a later one
        // by itself.
        confirmsWhenValid = false;
    }

    void OnEnter()
    {
        // Editing can end in other ways, such as by leaving the field, and these must not confirm.
        if (!Input.WasPressed(Key.Enter))
            return;
        if (valid)
            OnConfirmButton();
        else
        {
            confirmsWhenValid = true;
            profanity.Notify();
        }
    }

    public void OnBlockedClick()
    {
        // With a valid name the costs are what blocks the button; otherwise it is the name.
        if (valid)
            confirm.Notify();
        else
            profanity.Notify();
    }

    /// While the question is open this popup cannot be closed.
    void Ask(TextProvider.LocaInfo text, Action? yes)
    {
        SetCanClickToClose(false);
        var question = GenericErrorPopup.ShowError(title, text, true, _ =>
        {
            SetCanClickToClose(true);
            yes?.Invoke();
        });
        // Cancel is offered when there is something to agree to. It has to release this popup as
        // well, just as the main button does.
        if (yes != null)
            question?.AddCancelButton(_ => SetCanClickToClose(true));
        // The question must be left by its buttons, because they are what makes this popup
        // closable again.
        question?.SetCanClickToClose(false);
    }

    public void OnConfirmButton()
    {
        // The cleaned name goes back into the field without a notice, so the player sees exactly
        // what the question names and what is sent.
        var name = ProfanityCheck.Sanitize(profanity.Text);
        profanity.SetTextWithoutNotify(name);
        // The costs are checked before asking, so a player without enough gems gets the error and
        // no request is sent.
        if (Cost.GetLacking(costs, 1).item != null)
            Ask(("PROFILE_RENAME_ERROR_GEMS_TEXT", renamingCost.ToString()), null);
        else
            Ask(("PROFILE_RENAME_CONFIRMATION_TEXT", name), () => RenameUser(name));
    }

    public void RenameUser(string name) =>
        Calls.Rename.Send(
            new(name),
            result =>
            {
                if (!result.Succeeded(out BaseLootResponse? answer))
                {
                    // A failed result still counts as done when the user info already has this
                    // name. Count and loot are left alone here.
                    if (Info.Name == name)
                    {
                        Sign(name);
                        return;
                    }
                    GenericErrorPopup.ShowError(title, ("PROFILE_RENAME_ERROR_TEXT", TextProvider.GetText(result.Reason)), true, _ =>
                    {
                        Close();
                        Navigation.OpenPopup(new ProfileRenameNavigationLayerData(name));
                    });
                    return;
                }
                Info.Name = name;
                // Ends the free change: the next Init finds a count above 0 and adds the cost.
                Info.NameChangedCount = Info.NameChangedCount + 1;
                answer.baseSource = ReceivableSourceEnum.PLAYER_DETAILS_SPENDING;
                Info.TakeLoots(answer, new BaseTransactionData("Player_Rename_Transaction", answer));
                Header.instance?.IncrementCurrencies();
                Sign(name);
            },
            canRetry: false
        );

    void Sign(string name)
    {
        SoundAssets.Play("signed");
        // An open ProfilePopup of the player takes the new name from this.
        NotificationManager.Post(new RenameNotification(name), true);
        UserGeneratedContentHelper.SetDirty(UGCDataDirty.FriendlyName);
        // The popup may be gone by the time the answer arrives, but the notices above are still
        // due.
        if (this.IsAlive())
            Close();
    }

    [Template("popup/PROFILE_RENAME_POPUP")]
    static SceneObject Create()
    {
        var popup = new ProfileRenamePopup();
        return new("Rename", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(800, 460), Skin.Words(TextProvider.GetText(title), 50), closes: true)
                .With(
                    new SceneObject("Instruction", Skin.At(70, 72, 660, 80), popup.instructionText),
                    popup.profanity.textField.owner,
                    popup.confirm.owner,
                    popup.noCost.owner
                ),
        };
    }
}

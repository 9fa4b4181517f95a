using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.UI;

public sealed class GenericErrorPopupData(SceneType sceneType, string title, string description)
    : NavigationLayerData(sceneType, ScreenType.GENERIC_ERROR_POPUP)
{
    public readonly string title = title;
    public readonly string description = description;
}

/// A message or a question. The caller adds the buttons; their callbacks run after the popup has closed.
public sealed partial class GenericErrorPopup : BasePopup
{
    Action<GenericErrorPopup>? okCallback;
    Action<GenericErrorPopup>? cancelCallback;
    Action<GenericErrorPopup>? retryCallback;
    bool hasCancelButton;
    bool closeWithoutPlayerAction;

    /// Called if the popup was destroyed with its scene, without an answer.
    public Action<GenericErrorPopup>? onDestroyWithoutActionCallback;

    public static GenericErrorPopup? ShowError(
        TextProvider.LocaInfo title,
        TextProvider.LocaInfo desc,
        bool okButton,
        Action<GenericErrorPopup>? okCallback
    )
    {
        var record = new GenericErrorPopupData(
            SceneFieldManager.instance.CurrentSceneType,
            // The caller's title says that the action failed, which is unknown.
            TextProvider.GetText(
                desc.key is NetworkResult.AnswerLost or ServerError.NO_CONNECTION_ERROR ? "GENERIC_NETWORK_ERROR_TITLE" : title
            ),
            TextProvider.GetText(desc)
        );
        var popup = Navigation.OpenPopup<GenericErrorPopup>(record);
        if (okButton)
            popup?.AddOkButton(okCallback);
        return popup;
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        closeWithoutPlayerAction = true;
        var record = (GenericErrorPopupData)navigationData;
        (title.text, description.text) = (record.title, record.description);
    }

    public override bool ShowAnew() => true;

    /// Ends everything that covers the popup, because the player has to answer it.
    protected override void OnFrame()
    {
        PopupManager.BlockInputs(false);
        if (NetworkHelper.instance.IsWaitingLocally)
            NetworkHelper.instance.DisplayLoadingOverlay(false);
        if (!SceneFieldManager.IsSceneLoading)
            SceneFieldManager.instance.LetTransitionEnd();
    }

    public void UpdateDesc(TextProvider.LocaInfo desc) => description.text = TextProvider.GetText(desc);

    public GenericErrorPopup AddOkButton(Action<GenericErrorPopup>? callback)
    {
        okCallback = callback;
        return Add(okButton);
    }

    public GenericErrorPopup AddCancelButton(Action<GenericErrorPopup>? callback)
    {
        (cancelCallback, hasCancelButton) = (callback, true);
        Add(cancelButton);
        // Who can say no to "OK" is asked about something that would be lost.
        if (okButton.Active)
            Skin.Choices(cancelButton, okButton);
        return this;
    }

    public GenericErrorPopup AddRetryButton(Action<GenericErrorPopup>? callback)
    {
        retryCallback = callback;
        return Add(retryButton);
    }

    public void NameButtons(string ok, string cancel)
    {
        okButton.GetBelow<TextLocalizer>(true)!.UpdateKey(ok);
        cancelButton.GetBelow<TextLocalizer>(true)!.UpdateKey(cancel);
    }

    GenericErrorPopup Add(SceneObject button)
    {
        button.Active = true;
        button.SiblingIndex = actionsContainer.Children.Count - 1;
        return this;
    }

    public override void SetCanClickToClose(bool active)
    {
        base.SetCanClickToClose(active);
        closeButton.Active = active;
    }

    public void OnOk() => CloseWith(okCallback);

    public void OnRetry() => CloseWith(retryCallback);

    public void OnCancel() => CloseWith(cancelCallback);

    void CloseWith(Action<GenericErrorPopup>? callback)
    {
        if (isClosing)
            return;
        Close();
        callback?.Invoke(this);
    }

    /// Whoever cancels instead of trying again may lose a battle that was won. That takes a press on the button.
    public override void OnReturnButton()
    {
        if (canClickToClose || hasCancelButton && !retryButton.Active)
            OnCancel();
    }

    public override void Close()
    {
        closeWithoutPlayerAction = false;
        base.Close();
    }

    protected override void OnDestroy()
    {
        if (closeWithoutPlayerAction && !World.IsQuitting)
            onDestroyWithoutActionCallback?.Invoke(this);
    }
}

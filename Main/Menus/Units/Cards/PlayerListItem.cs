using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A player in a list: picture, name and power. The player's own row follows a new name or picture. Names are other people's words, so their labels take no tags.
public class PlayerListItem : Component
{
    public SceneObject? loadingIcon;
    public CanvasGroup? infosHolder;
    public required Label nameText;
    public required PlayerPicture icon;
    public Label? powerText;

    protected IPlayerData? player;
    bool mine;

    public long Power { get; private set; }

    /// Nobody is known yet.
    public virtual void Init()
    {
        player = null;
        if (infosHolder != null)
            infosHolder.alpha = 0;
        NullCheck.SetActive(loadingIcon, true);
    }

    public void Init(IPlayerData shown)
    {
        player = shown;
        nameText.richText = false;
        if (shown.UserId == UserHelper.GetUserId())
        {
            RefreshMine();
            Follow(true);
        }
        else
        {
            icon.LoadPlayerPicture(shown.GetPictureId());
            nameText.text = shown.GetFriendlyName();
            Follow(false);
        }
        if (powerText != null)
        {
            Power = shown.GetUnitList().GetPower();
            powerText.text = TextProvider.BigNumbers(Power);
        }
        if (HasOwner && owner.ActiveInHierarchy)
            StartRoutine(Appear());
    }

    public void RefreshMine()
    {
        icon.LoadMine();
        nameText.text = UserInfo.Get().GetName();
    }

    public void ReleaseAssets() => icon.ReleaseImage();

    /// The row is seen when its texts have found their places.
    IEnumerator Appear()
    {
        yield return null;
        foreach (var text in (Label?[])[powerText, nameText])
            if (text?.owner.Parent?.rect is { } group)
                Layout.Rebuild(group);
        yield return null;
        if (player == null)
            yield break;
        NullCheck.SetActive(loadingIcon, false);
        if (infosHolder != null)
            infosHolder.alpha = 1;
    }

    void Follow(bool own)
    {
        if (mine == own)
            return;
        mine = own;
        Listen(own);
    }

    void Listen(bool on)
    {
        if (NotificationManager.instance is not { } news)
            return;
        foreach (
            var (type, listener) in ((Notification.Type, Action<Notification>)[])
                [(Notification.Type.PROFILE_RENAME, OnRename), (Notification.Type.PROFILE_PICTURE, OnPicture)]
        )
            if (on)
                news.AddListener(type, listener, true);
            else
                news.RemoveListener(type, listener);
    }

    void OnRename(Notification notification) => nameText.text = ((RenameNotification)notification).newName;

    void OnPicture(Notification notification) => icon.LoadIcon(((PictureNotification)notification).asset);

    /// A row that was hidden may show somebody else next.
    protected override void OnDisable() => Follow(false);

    protected override void OnEnable()
    {
        if (player == null)
            return;
        // Somebody may have been found while the list could not be seen.
        StartRoutine(Appear());
        if (player.UserId == UserHelper.GetUserId() && !mine)
        {
            Follow(true);
            RefreshMine();
        }
    }
}

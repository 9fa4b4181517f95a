/*
 * Fills a list row with a player, or shows a turning clock while the player is still unknown. Init
 * without a player hides the infos, and Init with one sets the contents and starts Appear, which
 * reveals them after two frames. If the row is inactive at that time, OnEnable starts Appear
 * later. Notifications about a new name or picture change only the player's own row.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A player in a list: picture, name and power. The player's own row follows changes of name and picture. Rich text is off, because names
/// are user input.
public class PlayerListItem : Component
{
    public CanvasGroup? infosHolder;
    public required Label nameText;
    public required PlayerPicture icon;
    public Label? powerText;

    readonly SceneObject loadingIcon = Skin.Art("sign-clock", Skin.Middle(56, 56), new SlowTurn()).Hidden();

    protected IPlayerData? player;

    /// <summary>
    /// False while no player is set, unless the user's own id is null too.
    /// </summary>
    protected bool IsMine => player?.UserId == UserHelper.GetUserId();

    /// <summary>
    /// Only computed in rows with a power label. In others it stays 0.
    /// </summary>
    public long Power { get; private set; }

    protected override void OnCreate() => owner.Add(loadingIcon);

    /// The player is not known yet.
    public virtual void Init()
    {
        player = null;
        // The infos become transparent but stay active, so their layout can be rebuilt before they
        // are seen.
        if (infosHolder != null)
            infosHolder.alpha = 0;
        loadingIcon.Active = true;
    }

    public void Init(IPlayerData shown)
    {
        player = shown;
        nameText.richText = false;
        if (IsMine)
            RefreshMine();
        else
        {
            icon.LoadPlayerPicture(shown.GetPictureId());
            nameText.text = shown.GetFriendlyName();
        }
        if (powerText != null)
        {
            Power = shown.GetUnitList().GetPower();
            powerText.text = TextProvider.BigNumbers(Power);
        }
        // A routine needs an active owner. A row filled earlier catches up in OnEnable.
        if (HasOwner && owner.ActiveInHierarchy)
            StartRoutine(Appear());
    }

    public void RefreshMine()
    {
        // The own row reads the local profile and not the passed data, which may still hold an old
        // name or picture.
        icon.LoadMine();
        nameText.text = UserInfo.Get().Name;
    }

    public void ReleaseAssets() => icon.ReleaseImage();

    /// Shows the row when its layout is complete.
    IEnumerator Appear()
    {
        yield return null;
        // Either label may lack a parent with a rect, and the power label may be missing. Such
        // labels are skipped.
        foreach (var text in (Label?[])[powerText, nameText])
            if (text?.owner.Parent?.rect is { } group)
                Layout.Rebuild(group);
        yield return null;
        // Init without a player may have been called during the two frames. The clock must then
        // stay.
        if (player == null)
            yield break;
        loadingIcon.Active = false;
        if (infosHolder != null)
            infosHolder.alpha = 1;
    }

    void OnRename(Notification notification)
    {
        if (IsMine)
            nameText.text = ((RenameNotification)notification).newName;
    }

    void OnPicture(Notification notification)
    {
        if (IsMine)
            icon.LoadIcon(((PictureNotification)notification).asset);
    }

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(OnRename, Notification.Type.PROFILE_RENAME);
        this.ListenWhileEnabled(OnPicture, Notification.Type.PROFILE_PICTURE);
        if (player == null)
            return;
        // The player may have been set while the list was inactive.
        StartRoutine(Appear());
        if (IsMine)
            RefreshMine();
    }
}

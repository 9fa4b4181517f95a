/*
 * Fills the profile popup for the player or for somebody else and keeps track of the open ones.
 * Open returns to a popup already showing that player and refreshes its guild part, or else opens
 * a new one. Init then chooses between ShowMine, which reads the local managers, and ShowOther,
 * which reads the given player data; both end in the same helpers for stats, progress and heroes.
 * Notifications update name and picture on the own profile.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Profile;

/// A player's profile: picture, heroes, progress and guild. On the player's own profile it can be edited.
public sealed partial class ProfilePopup : BasePopup
{
    /// <summary>
    /// Finds an open popup by the id of its player, which is read from playerId.
    /// </summary>
    static readonly OpenPopups<ProfilePopup, string> opened = new(p => p.playerId);

    bool isSelf;
    string playerId = "";

    public static ProfilePopup? Open(ProfilePopupData record)
    {
        if (opened.ComeBackTo(record.playerData?.UserId ?? UserHelper.GetUserId()) is not { } popup)
            return Navigation.OpenPopup<ProfilePopup>(record);
        popup.Refresh(record);
        return popup;
    }

    /// <summary>
    /// Renews the guild part alone; name, heroes and progress stay as Init drew them.
    /// </summary>
    public void Refresh(ProfilePopupData record)
    {
        if (record.playerData != null)
            guildPart.Init(record.playerData, record.guildData);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = navigationData as ProfilePopupData;
        // Decided by the missing player data, not by comparing ids. Player data passed in for the
        // own account gives the view without edit buttons.
        isSelf = record?.playerData == null;
        foreach (var part in mineOnly)
            part.Active = isSelf;
        guildPart.owner.Active = !isSelf;
        if (record?.playerData is { } player)
        {
            playerId = player.UserId ?? "";
            ShowOther(player);
            guildPart.Init(player, record.guildData);
        }
        else
            ShowMine();
        // Comes last, since ShowMine or the branch above must first set playerId, the key of the
        // registry.
        opened.Add(this);
    }

    void ShowOther(IPlayerData player)
    {
        // Level -1 marks a player whose data is not known; level, power and hero count then show
        // as unknown.
        var isUnknown = player.GetLevel() == -1;
        SetStats(player.GetFriendlyName(), player.GetAccountUid(), isUnknown ? "???" : $"{player.GetLevel()}");
        icon.LoadPlayerPicture(player.GetPictureId());
        xp.Init();
        // Progress holds one battle id per mode, which is turned into its index within the
        // regions. A list that is too short or an id without battle data gives 0. The castle entry
        // is already a floor number and goes in separately.
        ShowProgress(
            (mode, regions) =>
                GameDataManager.Current!.GetBattleDataList().GetValueOrDefault(player.GetProgress().ElementAtOrDefault(mode)) is { } battle
                    ? regions.GetBattleIndex(battle)
                    : 0,
            player.GetProgress().ElementAtOrDefault((int)BattleModeEnum.CASTLE)
        );
        team.Init(player.GetUnitList());
        InitCollections(player.GetUnitList(), GameDataManager.Current!, isUnknown);
    }

    /// <summary>
    /// Redraws the own profile from the local managers. Other profiles are left as they are and
    /// return false.
    /// </summary>
    public override bool ShowAnew()
    {
        if (isSelf)
            ShowMine();
        return isSelf;
    }

    void ShowMine()
    {
        var (info, content) = (UserInfo.Get(), GameDataManager.Current!);
        playerId = UserHelper.GetUserId();
        icon.LoadMine();
        SetStats(info.Name, UserHelper.LoadAccountUid(), info.Level.ToString());
        var next = content.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)?.Get(info.Level)?.upgrade;
        // Without an upgrade entry for this level there is nothing to progress towards, so the XP
        // panel is hidden.
        if (next == null)
            xp.Init();
        else
            xp.Init(info.CurrencyManager.GetCurrency(CurrencyEnum.PLAYER_XP), next.upgradePlayerXP, next.rewards);
        ShowProgress((_, regions) => info.BattleHistoryManager.GetLastBeatenBattleIndex(regions), info.CastleHistoryManager.GetHeight());
        var heroes = info.UnitManager.GetUnitListCopy();
        InitCollections(heroes, content, false);
        team.Init(heroes);
    }

    /// <paramref name="floor"/> is the progress in the castle.
    void ShowProgress(Func<int, RegionListData, int> position, int floor)
    {
        var content = GameDataManager.Current!;
        foreach (var (mode, text) in modeProgress.Index())
            if (content.GetRegionList((BattleModeEnum)mode) is { } regions)
                text.Set(position(mode, regions), BattleHistoryManager.GetTotalBattleNumber(regions));
        var floors = content.registryCastleData.Find(content.castleId)?.GetFloorCount() ?? 0;
        // Runs after the loop, so that it replaces whatever the loop set for the castle. The floor
        // is capped: 120 with 100 floors shows as 100 of 100, and missing castle data gives 0 of
        // 0.
        modeProgress[(int)BattleModeEnum.CASTLE].Set(Math.Min(floor, floors), floors);
    }

    /// <summary>
    /// The level is a string so that ShowOther can pass question marks.
    /// </summary>
    public void SetStats(string name, string id, string level)
    {
        uiName.text = name;
        uiID.text = id;
        lvl.text = TextProvider.GetText("PROFILE_LEVEL", level);
    }

    public void InitCollections(List<PlayableUnitConfig> units, GameDataManager content, bool forceUnknown)
    {
        totalPower.text = forceUnknown ? "???" : TextProvider.BigNumbers(units.GetPower());
        // The total grows with owned hidden heroes: 40 visible ones in the game and 2 hidden ones
        // owned make 42. This way the count cannot exceed the total through hidden heroes.
        heroesCount.Set(forceUnknown ? -1 : units.Count, CountUnitNotHide(content, units));
    }

    /// Heroes that are hidden in the list count only when the player has them.
    public static int CountUnitNotHide(GameDataManager content, List<PlayableUnitConfig> units) =>
        content.GetPlayableUnitDataList().Values.Count(u => !u.hideInUnitList) + units.Count(u => u.unitData?.hideInUnitList == true);

    protected override void OnStart()
    {
        this.Listen(RefreshIcon, Notification.Type.PROFILE_PICTURE);
        this.Listen(RefreshName, Notification.Type.PROFILE_RENAME);
    }

    /// <summary>
    /// Takes the popup out of the registry, or Open could come back to a destroyed one.
    /// </summary>
    protected override void OnDestroy() => opened.Remove(this);

    void RefreshIcon(Notification notification)
    {
        if (isSelf)
            icon.LoadIcon(((PictureNotification)notification).asset);
    }

    void RefreshName(Notification notification)
    {
        if (isSelf)
            uiName.text = ((RenameNotification)notification).newName;
    }

    public void OnCopyId()
    {
        // Copies the account uid on show, which is not the playerId used for lookups.
        Input.WriteClipboard(uiID.text);
        PopupManager.NotifyUserLoca("ACCOUNT_ID_COPIED");
    }

    public static void OnRenameButton() => Navigation.OpenPopup(new ProfileRenameNavigationLayerData());

    public static void OnEditIconButton() => Navigation.OpenPopup(new(SceneType.MENU, ScreenType.PROFILE_PICTURE_POPUP));

    /// Tells the server about a new name or picture.
    public override void Close()
    {
        // Runs before the popup goes away and on each close of the own profile. The rename and
        // picture popups have marked their changes with SetDirty by then.
        if (isSelf)
            UserGeneratedContentHelper.UploadPublicProfile();
        base.Close();
    }
}

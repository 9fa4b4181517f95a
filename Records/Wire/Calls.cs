/*
 * Declares the calls for servers, sign-in, account, inbox, battles, castles, leaderboards, heroes
 * and battle logs. Each field ties a method, an endpoint and an address to the types of request
 * and answer, and holds no state of a running call. Choosing the field's type is the decision that
 * matters: Query reads nothing again after a lost answer, and Call reads the account unless it
 * names another Part. Fields must stay public and static, because PathOf collects them by
 * reflection.
 */
using static Tarnwick.Records.Wire.ApiEndpoint;
using static Tarnwick.Records.Wire.NetworkMethod;

namespace Tarnwick.Records.Wire;

/// The contract between game and server: every call with its request and its answer.
public static partial class Calls
{
    // Finding the servers.
    public static readonly Query<BaseRequest, DefaultServerResponse> FindServer = new(
        GET,
        REGISTRY_FIND_ENVIRONMENT,
        "/api/registry/status{0}"
    );
    /// <summary>
    /// No slash or question mark precedes {0}, so the inserted text must bring its own: "?a=b"
    /// gives "/api/status/app?a=b", while "a=b" would give "/api/status/appa=b".
    /// </summary>
    public static readonly Query<BaseRequest, ServerStatusResponse> GetStatus = new(GET, API_STATUS, "/api/status/app{0}");
    /// <summary>
    /// The inserted text is the whole address. DIRECT_URL is shared with Identify and UploadBattle,
    /// so the endpoint alone does not identify the call.
    /// </summary>
    public static readonly Query<BaseRequest, ServerStatusResponse> GetStatusOf = new(GET, DIRECT_URL, "{0}");
    public static readonly Query<BaseRequest, SchedulerSearchResponse> SearchSchedule = new(
        GET,
        API_SCHEDULER_SEARCH,
        "/api/scheduler/search{0}"
    );

    // Signing in.
    public static readonly Query<IdentityRequest, IdentityResponse> Identify = new(POST, DIRECT_URL, "{0}");
    /// <summary>
    /// The address already contains "?id=", so only the bare value is inserted, unlike in the calls
    /// that end in a word and {0}.
    /// </summary>
    public static readonly Query<BaseRequest, MappingCheckResponse> CheckMapping = new(
        GET,
        API_MAPPING_CHECK,
        "/api/auth/v2/mapping?id={0}"
    );
    /// <summary>
    /// A Query despite its POST: the session it opens is no part of the account, so there is
    /// nothing to read again.
    /// </summary>
    public static readonly Query<BaseRequest, ZQTokenResponse> OpenSession = new(POST, FEDERATED_AUTH, "/api/auth/authorize/firebase");
    public static readonly Query<BaseRequest, BaseResponse> Lock = new(POST, API_LOCK, "/api/auth/lock");
    /// <summary>
    /// Has the same types as Lock; only endpoint and address tell the server which of the two is
    /// meant.
    /// </summary>
    public static readonly Query<BaseRequest, BaseResponse> StealLock = new(POST, API_STEAL_LOCK, "/api/auth/stealLock");

    // The account.
    public static readonly Call<AccountRegisterRequest, AccountLoadResponse> CreateAccount = new(POST, ACCOUNT_CREATE, "/accounts/create");
    /// <summary>
    /// Reads the account itself. As a Query it has Part.Nothing, so losing its answer does not ask
    /// for yet another reading of the account. CreateAccount returns the same answer type but is a
    /// Call, because it changes something.
    /// </summary>
    public static readonly Query<AccountLoadRequest, AccountLoadResponse> LoadAccount = new(POST, ACCOUNT_LOAD, "/accounts/load");
    public static readonly Call<UpdateAccountRequest, UpdateAccountResponse> ClaimDailyRewards = new(
        POST,
        UPDATE_ACCOUNT,
        "/accounts/updateAccount"
    );
    public static readonly Call<DeleteAccountRequest, BaseResponse> DeleteAccount = new(POST, ACCOUNT_DELETE, "/api/delete/user/{0}");
    /// <summary>
    /// The counterpart of DeleteAccount, with the same kind of insertion at the end of the address.
    /// It is the one Call here that is sent with PUT.
    /// </summary>
    public static readonly Call<BaseRequest, BaseResponse> KeepAccount = new(PUT, ACCOUNT_DELETE_CANCEL, "/api/delete/user/cancel/{0}");
    public static readonly Query<BaseRequest, DeleteAccountConfigResponse> GetDeletionRules = new(
        GET,
        ACCOUNT_DELETE_CONFIG,
        "/api/delete/user/config"
    );
    public static readonly Call<BaseRequest, BaseResponse> CompleteFtue = new(POST, ACCOUNT_FTUE_COMPLETE, "/accounts/completeFtue");
    public static readonly Call<TutorialSequenceRequest, BaseResponse> CompleteTutorialSequence = new(
        POST,
        ACCOUNT_TUTORIAL_SAVE_SEQUENCE,
        "/accounts/saveTutorialSequence"
    );
    /// <summary>
    /// Saves a single step, whereas CompleteTutorialSequence reports a sequence; each has its own
    /// request type, so they cannot be swapped by accident.
    /// </summary>
    public static readonly Call<TutorialStepRequest, BaseResponse> SaveTutorialCurrentStep = new(
        POST,
        ACCOUNT_TUTORIAL_SAVE_STEP,
        "/accounts/saveTutorialStep"
    );

    // The player's profile.
    public static readonly Call<ProfileRenameRequest, BaseLootResponse> Rename = new(POST, API_RENAME_PROFILE, "/accounts/changeName");
    public static readonly Call<ProfilePictureRequest, BaseResponse> ChangePicture = new(
        POST,
        API_CHANGE_PICTURE,
        "/accounts/changeProfilePicture"
    );
    /// <summary>
    /// Sent with POST because the request has content to check, but a Query, since checking a text
    /// leaves the account alone.
    /// </summary>
    public static readonly Query<ProfanityCheckRequest, ProfanityCheckResponse> CheckProfanity = new(
        POST,
        API_PROFANITY_CHECK,
        "/api/profanity/query"
    );
    /// <summary>
    /// Query does not mean that the server stores nothing. It means that the account stays as it
    /// is, so a lost answer needs no reading; the same holds for UploadSegments and WriteFile.
    /// </summary>
    public static readonly Query<BaseRequest, BaseResponse> SetOnlineTime = new(POST, SET_ONLINE_TIME, "/api/online/{0}");
    public static readonly Query<OnlineTimeRequest, OnlineTimeResponse> GetOnlineTime = new(POST, GET_ONLINE_TIME, "/api/online/list");
    /// <summary>
    /// As in GetStatus, {0} follows a word directly, so the inserted text must begin with its own
    /// separator.
    /// </summary>
    public static readonly Query<SegmentUploadRequest, StoredResponse> UploadSegments = new(PUT, SEGMENT_UPLOAD, "/api/segment/player{0}");

    /// The server does not interpret the file.
    public static readonly Query<BaseRequest, StoredResponse> WriteFile = new(PUT, API_UGC_WRITE, "/api/ugc/file/{0}");
    /// <summary>
    /// Has the same address as WriteFile. GET and PUT make the difference, so the method must not
    /// be changed on its own.
    /// </summary>
    public static readonly Query<BaseRequest, UGCDownloadResponse> ReadFile = new(GET, API_UGC_READ, "/api/ugc/file/{0}");

    // Letters.
    public static readonly Call<NotificationsListRequest, NotificationsLoadResponse> ReadInbox = new(
        POST,
        NOTIFICATION_INBOX_READ,
        "/api/notification/inbox/read/full",
        Part.Letters
    );
    /// <summary>
    /// Names Part.Letters explicitly, because the default of Call would read the account again and
    /// leave the inbox as it was. ReadInbox differs by the suffix "/full" and by its answer type.
    /// </summary>
    public static readonly Call<NotificationsListRequest, NotificationsListResponse> ListInbox = new(
        POST,
        NOTIFICATION_LIST,
        "/api/notification/inbox/read",
        Part.Letters
    );
    public static readonly Call<NotificationsDeleteRequest, BaseResponse> DeleteLetters = new(
        POST,
        NOTIFICATION_INBOX_DELETE,
        "/api/notification/inbox/delete",
        Part.Letters
    );
    /// <summary>
    /// Keeps the default Part.Account, unlike the other calls for letters, because the collected
    /// gifts change what the player owns.
    /// </summary>
    public static readonly Call<NotificationCollectRequest, BaseLootResponse> CollectGifts = new(
        POST,
        ACCOUNT_INBOX_COLLECTGIFT,
        "/accounts/inbox/collectGift"
    );

    // Battles on the map.
    public static readonly Call<EditTeamRequest, EditTeamResponse> EditTeam = new(POST, ACCOUNT_EDIT_TEAM, "/accounts/editTeam");
    /// <summary>
    /// The answer holds the battle's token, which the account does not contain. Without
    /// IsAnswerNeeded, a lost answer would leave a started battle that the game has no token for.
    /// </summary>
    public static readonly Call<StartBattleRequest, StartBattleResponse> StartBattle = new(
        POST,
        ACCOUNT_BATTLE_START,
        "/accounts/startBattle"
    )
    {
        IsAnswerNeeded = true,
    };
    public static readonly Call<EndBattleRequest, EndBattleResponse> EndBattle = new(POST, ACCOUNT_BATTLE_END, "/accounts/endBattle");
    public static readonly Call<InstantFightRequest, InstantFightRequestResponse> InstantReplay = new(
        POST,
        ACCOUNT_INSTANT_REPLAY,
        "/accounts/instantReplay"
    );
    /// <summary>
    /// Returns the same answer type as InstantReplay, so both answers can be handled by the same
    /// code.
    /// </summary>
    public static readonly Call<InstantFightRefreshRequest, InstantFightRequestResponse> RefreshInstantReplay = new(
        POST,
        ACCOUNT_INSTANT_REPLAY_REFRESH,
        "/accounts/instantReplayRefresh"
    );
    public static readonly Call<MinigameEndRequest, MinigameRequestResponse> EndMinigame = new(
        POST,
        ACCOUNT_MINIGAME_END,
        "/accounts/endMinigame"
    );

    // Castles.
    public static readonly Call<CastleStartRequest, CastleStartResponse> StartCastle = new(
        POST,
        ACCOUNT_CASTLE_START,
        "/accounts/castle/startCastle"
    );
    /// <summary>
    /// The answer carries loot as well as a battleToken, which is null when the answer names no
    /// battle.
    /// </summary>
    public static readonly Call<CastleMoveToCellRequest, CastleMoveToCellResponse> MoveToCell = new(
        POST,
        ACCOUNT_CASTLE_MOVETOCELL,
        "/accounts/castle/moveToCell"
    );

    /// Costs nothing, so a battle whose answer got lost is simply begun anew. The castle may be another one by then.
    public static readonly Call<CastleStartBattleRequest, StartBattleResponse> StartCastleBattle = new(
        POST,
        ACCOUNT_CASTLE_START_BATTLE,
        "/accounts/castle/startBattle"
    );
    /// <summary>
    /// The answer lists blessingsToChoose; SelectBlessing sends the chosen one back as blessingId.
    /// </summary>
    public static readonly Call<CastleEndBattleRequest, EndCastleBattleResponse> EndCastleBattle = new(
        POST,
        ACCOUNT_CASTLE_END_BATTLE,
        "/accounts/castle/endBattle"
    );
    public static readonly Call<CastleSelectBlessingRequest, BaseLootResponse> SelectBlessing = new(
        POST,
        ACCOUNT_CASTLE_SELECT_BLESSING,
        "/accounts/castle/selectBlessing"
    );
    public static readonly Call<CastleUsePotionRequest, BaseLootResponse> UsePotion = new(
        POST,
        ACCOUNT_CASTLE_USE_POTION,
        "/accounts/castle/usePotion"
    );

    // Leaderboards of players and of guilds.
    public static readonly Query<LeaderboardRangeRequest, LeaderboardRangeResponse> GetPlayersInRange = new(
        POST,
        LEADERBOARD_ROOMS_RANGE,
        "/api/leaderboards/rooms/scores/range"
    );
    /// <summary>
    /// Guilds are ranked under "/api/leaderboards/scores", players under "/api/leaderboards/rooms".
    /// Request and answer types are equal, so the compiler does not notice when the two calls are
    /// mixed up.
    /// </summary>
    public static readonly Query<LeaderboardRangeRequest, LeaderboardRangeResponse> GetGuildsInRange = new(
        POST,
        LEADERBOARD_RANGE,
        "/api/leaderboards/scores/range"
    );
    public static readonly Query<LeaderboardRanksRequest, LeaderboardRanksResponse> GetPlayersRanks = new(
        POST,
        LEADERBOARD_ROOMS_RANKS,
        "/api/leaderboards/rooms/ranks"
    );
    public static readonly Query<LeaderboardRanksRequest, LeaderboardRanksResponse> GetGuildsRanks = new(
        POST,
        LEADERBOARD_RANKS,
        "/api/leaderboards/ranks"
    );
    /// <summary>
    /// Asks for given players instead of a range, but answers in the form of a range. The variant
    /// for rooms, LEADERBOARD_ROOMS_SCORES_PLAYERS, has only a reserved address and no call.
    /// </summary>
    public static readonly Query<LeaderboardPlayersScoreRequest, LeaderboardRangeResponse> GetScores = new(
        POST,
        LEADERBOARD_SCORES_PLAYERS,
        "/api/leaderboards/scores/players"
    );
    /// <summary>
    /// Here {0} stands in the middle of the address, so the inserted text must be a single path
    /// segment without a query.
    /// </summary>
    public static readonly Query<BaseRequest, LeaderboardHistoryResponse> GetGuildHistory = new(
        GET,
        LEADERBOARD_HISTORY,
        "/api/guilds/{0}/leaderboards/history"
    );

    // Heroes and their gear.
    public static readonly Call<UnitLevelUpRequest, UnitLevelUpResponse> LevelUpUnit = new(
        POST,
        ACCOUNT_UNIT_LEVEL_UP,
        "/accounts/unitLevelUp"
    );
    public static readonly Call<UnitUpgradeRequest, UnitLevelUpResponse> UpgradeUnit = new(
        POST,
        ACCOUNT_UNIT_UPGRADE,
        "/accounts/unitUpgrade"
    );
    /// <summary>
    /// Takes the plain UnitBaseRequest, as MergeGear does, but answers like LevelUpUnit and
    /// UpgradeUnit.
    /// </summary>
    public static readonly Call<UnitBaseRequest, UnitLevelUpResponse> UnlockUnit = new(POST, ACCOUNT_UNIT_UNLOCK, "/accounts/unitUnlock");
    /// <summary>
    /// Handles several units in one request, so a lost answer costs one reading of the account
    /// instead of one for each unit.
    /// </summary>
    public static readonly Call<UpgradeMultipleUnitsRequest, UpgradeMultipleUnitsResponse> UpgradeMultipleUnits = new(
        POST,
        ACCOUNT_UPGRADE_MULTIPLE_UNIT,
        "/accounts/unit/update/batch"
    );
    public static readonly Call<EquipGearRequest, GearResponse> EquipGear = new(POST, ACCOUNT_EQUIP_GEAR, "/accounts/equipGear");
    public static readonly Call<CraftGearRequest, BaseLootResponse> CraftGear = new(POST, ACCOUNT_CRAFT_GEAR, "/accounts/craftGear");
    public static readonly Call<UnitBaseRequest, GearResponse> MergeGear = new(POST, ACCOUNT_MERGE_GEAR, "/accounts/mergeGear");

    // Idle rewards.
    public static readonly Call<BaseRequest, CollectIdleRewardsResponse> CollectIdle = new(
        POST,
        ACCOUNT_COLLECT_IDLE_REWARDS,
        "/accounts/collectIdleRewards"
    );
    /// <summary>
    /// Returns the same answer type as CollectIdle. Both take a bare BaseRequest, so the call
    /// itself says everything the server needs.
    /// </summary>
    public static readonly Call<BaseRequest, CollectIdleRewardsResponse> ActivateBoost = new(
        POST,
        ACCOUNT_IDLE_BOOST_ADS_REWARDED,
        "/accounts/applyAdsBoost"
    );

    // Battle logs.
    public static readonly Call<BaseRequest, GenerateUploadURLResponse> GetUploadAddress = new(
        POST,
        ACCOUNT_GENRATE_UPLOAD_URL,
        "/accounts/logging/generateUploadURL"
    );
    /// <summary>
    /// The second of three steps: GetUploadAddress obtains an address, this call puts the data
    /// there, and ConfirmUpload reports that it is done. The address is inserted whole, and as a
    /// Query the upload causes no reading of the account.
    /// </summary>
    public static readonly Query<UploadDataRequest, BaseResponse> UploadBattle = new(PUT, DIRECT_URL, "{0}");
    public static readonly Call<NotifyUploadDoneRequest, BaseResponse> ConfirmUpload = new(
        POST,
        ACCOUNT_NOTIFY_UPLOAD_DONE,
        "/accounts/logging/notifyUploadDone"
    );
}

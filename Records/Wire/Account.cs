/*
 * Holds the account as a tree of plain data, with Account at the root and AccountPlayer carrying
 * the game progress. Most branches start as empty objects, so code can reach into a new account
 * without null checks; the nullable fields are the exceptions. Currencies are a list with one
 * entry per CurrencyEnum value, and each entry works out its own cap.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

/// A player's whole state, which the server sends at each login.
public class Account
{
    public long id;
    public int ver = 1;
    public int rev;
    public AccountStats stats = new();
    public AccountAuth auth = new();
    public AccountConfig config = new();
    public AccountPlayer player = new();
    /// <summary>
    /// Stays null until something assigns it, unlike the collections that start empty.
    /// </summary>
    public Dictionary<string, double>? scores;
    public PlayerProfile playerProfile = new();

    /// The player has deleted the account and can still keep it.
    public bool toDelete;
}

/// Milliseconds since 1970.
public sealed class AccountStats
{
    public long createTime;
    public long signupTime;
    public long loginTime;
    public long previousLoginTime;
}

public sealed class AccountAuth
{
    public string deviceId = "";
    public string UID = "";
    public string? token;
    public bool hasLinkedEmail;
    public bool hasLinkedFacebook;
}

public sealed class AccountConfig
{
    public string langKey = "en";
}

public sealed class PlayerProfile
{
    public int selectedProfilePicture;
}

public sealed class AccountPlayer
{
    public string name = "";
    public int level = 1;
    public int status;
    public int nameChangedCount;
    public long banExpiration;
    public bool toWarn;
    public bool hasCompletedTheFTUE;

    /// By `CurrencyEnum`.
    public List<AccountCurrency> currencies = [.. Enum.GetValues<CurrencyEnum>().Select(_ => new AccountCurrency())];
    public Inventory<AccountPlayerUnit> unitInventory = new();
    public ItemInventories inventoryManager = new();
    public TeamManager teamManager = new();
    public IdleManager idleManager = new();
    public AccountShopManager shopManager = new();
    public AccountProgress accountBattleHistoryManager = new();
    public TutorialState tutorialState = new();
    public AccountMinigameManager accountMinigameManager = new();
    public AccountMissionsManager accountMissionsManager = new();
    public AccountCastleManager accountCastleManager = new();
    public AccountDailyLoginManager accountDailyLoginManager = new();
    public AccountEventManager accountEventManager = new();
    public AccountLinkedLvlManager accountCelestialTempleManager = new();
    public AccountBoostManager accountBoostManager = new();
    /// <summary>
    /// The only manager here without a default, so callers must check for null.
    /// </summary>
    public RefreshItemManager? refreshItemManager;
}

public sealed class AccountCurrency
{
    public long currentValue;
    /// <summary>
    /// −1 means no cap, and GetMaxValue then ignores extendedMaxValue. A cap of 500 with an
    /// extension of 100 gives 600, while 0 is a real cap of nothing.
    /// </summary>
    public long currentMaxValue = -1;
    public long extendedMaxValue;
    public long totalCurrency;

    /// <summary>
    /// Kept out of the exchanged data, so it lives only in this object and starts at 0 whenever a
    /// new one is created.
    /// </summary>
    [NotOnWire]
    public long visualValue;

    /// −1 for no cap.
    public long GetMaxValue() => currentMaxValue == -1 ? -1 : currentMaxValue + extendedMaxValue;
}

/*
 * Names the entries under which the rest of UserHelper saves and reads values through Preferences.
 * Some names are used as they stand, some get the account's id in front through OfAccount, and
 * some are the start of a longer name that ends in an id, a placement or a battle mode. A name
 * does not tell the type of its value, so code that reads or moves an entry has to know whether it
 * holds a number or an encrypted text.
 */
namespace Tarnwick.Client;

/// The keys of all saved values. They must never change, because existing saves use them. The names are obscure on purpose.
public static partial class UserHelper
{
    public const string fullScreenKey = "fullScreen";
    /// <summary>
    /// Saved as floats. TakeChoicesAlong copies only those that exist, so a missing volume stays
    /// missing in the new folder.
    /// </summary>
    public static readonly string[] Volumes = ["masterVolume", "musicVolume", "sfxVolume"];

    const string SECRET_KEY_PARAM = "EGwzBNhXcHkWC7w3";
    const string DEVICE_ID_PARAM = "JaEBhpKQEqImON2t";
    const string FTUE_FINISH_FLAG_PARAM = "GLDbyGEnp8JQUifR";
    const string FTUE_VALIDATE_PRIVACY = "B2iiEaipzOieMubUyR3D";
    const string FTUE_CURRENT_STEP_NAME_PARAM = "P6gG5ZYLg4qjZQuB";
    const string TUTORIAL_STATE_PARAM = "ob2bfwv8cz9O8A8a";
    const string ACCOUNT_UID_PARAM = "nsjapSbUBKLjOdpG";
    const string END_STORY_POPUP_PARAM = "uqkyrztiJfGdorT4";
    const string IDLE_NOTIFICATION_DISABLED = "nsjapSpUBeLfdhd45";
    const string FREE_FROG_NOTIFICATION_DISABLED = "nsjfJdMUBeLfd4T2R";
    const string CASTLE_RESET_NOTIFICATION_DISABLED = "ZxNGQohOE9L6oT5fL7So";
    /// <summary>
    /// Used without an account id, like the next one, so the accounts of this machine share these
    /// two choices.
    /// </summary>
    const string MISSION_NOTIFICATION_DISABLED = "wZbJeFH5rwcLVHPwAxsh";
    const string CLOSED_NOTIFICATION_DISABLED = "JZfJedFzwcdvDn6ezr";
    const string ZQ_TOKEN_PARAM = "bjkYBdLmAZoXdroygtjFQY";
    const string ZQ_TOKEN_TTL_PARAM = "TYUJ57gm35f84sDZPSQoygtjFQY";
    const string ACCOUNT_ID_PARAM = "bjkOZzejpFlxdZoXdroygtjFQY";
    const string OPEN_ID_PARAM = "bjkOZzeZzerzfDqxfkdroyifdMLDEZ";
    const string SESSION_PROVIDER_PARAM = "bjkOZzeZzerzheufZVKQsdkma";
    const string FIRST_DLC_COMPLETION = "6R4jVirIZvSpJommZ2Nr";
    const string FIRST_DLC_LOAD = "VhpMCJ2K1wcqyPuDO0FD";
    const string FIRST_INTERACTION = "XeC7EFflfwPvL57jzDWw";
    const string FIRST_ADSPLACEMENT_INTERACTION = "r7mZp0WtwkZjRZQ2TPrK";
    /// <summary>
    /// The start of a name: the minigame's id follows, so id 7 has its own entry ending in 7. Reset
    /// hands the bare start to Preferences.DeleteAll.
    /// </summary>
    const string MINIGAME_SEEN = "0mEnVJ4d0v31lO8Wnccq";
    const string SHORTCUT_STATUS = "lyCbR2aqlCcmwJzq8bOO";
    const string GAME_RATED = "lyCbR2azrgLEPFzRGJzzm";
    const string FIRST_PURCHASE = "NQOpoCJ0h7T4LaAkl1QY";
    const string UNLOCK_ITEM_SAVE = "XcG47Lq2esKStW7PEsTf57";
    const string SCHEDULED_ITEM_SAVE = "S3HVUkLAMxWSv2hSLs7p9r";
    const string SHOP_POPUP_SAVE = "SRnHmYun8YQ9SetgaGpyJw";
    const string GENERIC_MISSION = "yI39QHjEyvl7xNyBjaEBE6";
    const string BATTLE_SPEED_SAVE = "qv3vziGpA97CqNxm6pJ3";
    const string BATTLE_AUTO_ULTIMATE_SAVE = "FGrsf2LV7Zi08iqbMGUk";
    /// <summary>
    /// Used alone for the general choice, which counts as on when missing, and followed by an
    /// underscore and the battle mode for a choice per mode, which counts as off.
    /// </summary>
    const string BATTLE_AUTO_SAVE = "kAQPtcsCh6cWT80zV9N3";
    const string BATTLE_SCREEN_SAVE = "slkg204jflJOEILGF";
    const string VIDEO_RESOLUTION_SAVE = "hWO0nLfIlzCUDElAE8NT";
    const string LANG = "mdDUFLN6Rcja2jTam0QaCFI4";
    const string ACCOUNT_USER_ID = "rslgk6qmDSFszfGqp42Kc";
    const string UGC_DATA = "qsdno98gPJZ1c1kdo47fj";
    const string CRUSH_CONFIRM_POPUP = "sopjfze546azd89";
    const string BATTLE_ID_ANIM = "e967c92608f911ed";
    const string UNTOLD_BATTLE = "h7QmWz2vTn4KcR9xLd";
    /// <summary>
    /// While this entry is missing, the next account to open a session takes over the values saved
    /// without an account. Reset keeps it, so that happens once.
    /// </summary>
    const string SAVED_IDS = "PY64EY9v9z6YVuTVyHKzG";
    const string IAP_PENDING_INVENTORY = "POFzfzpifZF5546zFZEHV";
    const string IAP_PENDING_TRANSACTION = "P464IEFJHqsdpqz458";
    const string IAP_PENDING_REQUEST = "fpojZPD454q6FHskqdfjko";
    const string FEDERATED_TOKEN = "bjkYBdLmAZfdkgAZN3848XsV7hFQY";
    const string CHECKED_ACCOUNT = "sglmKFML432dfLNFR";
    const string EVENT_DIFFICULTY = "TjY3Bc9P4vK1bGFp";
    const string EVENT_DIFFICULTY_SEEN = "oigIHFGOH846fsrg";
    const string EVENT_DIFFICULTY_POPUP_SEEN = "5698C8DFB262DDD458159A7D74896";
    const string EVENT_PLACES_SEEN = "c4Yq0uXhT7mRzK1e";
    const string CHAT_TOKEN = "Q8u32PlJ55yb1lqL7km3";
    const string CHAT_TOKEN_TTL = "pOvCtxpicvzoqVPXHY1M";
}

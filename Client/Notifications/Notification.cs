/*
 * Defines the events that senders such as `Inbox` post to `NotificationManager` and that
 * components receive through `Listening`, selected by their type. An event without data is a plain
 * `Notification`; the subclasses add fields, which a listener reaches by casting. `IsEquals`
 * decides whether a repeated event is news: the base compares only the type, so a subclass whose
 * data should count must override it, as those for the time and the schedule do.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// An event that is sent to all listeners. Types with additional data have a subclass.
public class Notification(Notification.Type notificationType)
{
    /// <summary>
    /// The values are numbered by position, so inserting one renumbers those after it.
    /// </summary>
    public enum Type
    {
        INBOX_BADGE,
        SHOP_CHECK,
        SHOP_DONE,
        ACCOUNT_REGISTERED,
        ACCOUNT_LOGGED_IN,
        ACCOUNT_LOADED,
        TIME_CHANGED,
        TOWER_TAKEN,
        APPLICATION_RESUME,
        IDLE_LOOT_COLLECTED,
        ADDITIVE_SCENE_LOADED,
        MENU_LOADED,
        IDLE_MODE_STARTED,
        IAP_PRODUCT_STORE_VALIDATED,
        BATTLE_COMPLETED,
        LEVELUP_POPUP_CLOSE,
        UNIT_CONFIG_UPDATE,
        UNIT_INVENTORY_UPDATE,
        CURRENCY_UPDATE,
        ITEM_UPDATE,
        /// <summary>
        /// `Inbox.CheckExpiredMessage` posts this without data, so listeners read the letters and
        /// `numUnRead` from the inbox themselves.
        /// </summary>
        INBOX_UPDATE,
        SKILL_UNLOCKED,
        MINIGAME,
        SCHEDULEDEVENT_UPDATED,
        MISSION_LIST_UPDATE,
        DAILY_REMAINING_BATTLE,
        CASTLE_UPDATE,
        EVENT_UPDATE,
        SHOP_UPDATE,
        SHOP_REMOVE,
        FTUE_COMPLETE,
        CURRENCY_VISUAL_UPDATE,
        ITEM_VISUAL_UPDATE,
        PROFILE_RENAME,
        PROMO_PURCHASED_UPDATE,
        PROFILE_PICTURE,
        CASTLE_WAITING_UPDATE,
        UNIT_STAR_UP,
        LINKED_LVL,
        FEATURE_UNLOCK_ITEM,
        IAP_PURCHASE_DONE,
        SAFE_AREA_CHANGED,
        CASTLE_MOVE,
        UNIT_LEVEL,
        SCREEN_INTERRUPTION,
        RANK_UPDATE,
        GUILD_UPDATE,
        GUILD_NAME_UPDATE,
        OTHER_GUILD_UPDATE,
        GUILD_ICON_UPDATE,
        GUILD_MEMBER_UPDATE,
        GUILD_ANNOUNCE,
        GUILD_SETTINGS,
        GUILD_COUNT,
        GUILD_MEMBERS,
        GAMEPLAY_UPDATE,
        BOOST,
        RECEIVE_MESSAGE,
        IDLE_MANAGER_UPDATE,

        /// The account was loaded again during the game. Screens that show any part of it must be refreshed.
        ACCOUNT_READ,

        /// Other players want to join the guild, or have been answered.
        GUILD_REQUESTS,
    }

    /// <summary>
    /// In this initializer the name means the constructor's parameter, in methods the field. Most
    /// subclasses pass a fixed type, so that the class and the type cannot disagree; where several
    /// types share a class, the sender chooses.
    /// </summary>
    public readonly Type notificationType = notificationType;

    /// Whether another notification contains nothing new. If so, it is only sent if the sender forces it.
    public virtual bool IsEquals(object? obj) => obj is Notification other && other.notificationType == notificationType;
}

public abstract class AccountNotification(Notification.Type type, bool success) : Notification(type)
{
    /// <summary>
    /// Listeners must check it: the notification is also used for an attempt that failed.
    /// </summary>
    public readonly bool success = success;
}

public sealed class AccountLoadedNotification(bool success) : AccountNotification(Type.ACCOUNT_LOADED, success);

/// The server's clock has changed relative to the local one, so all countdowns must be restarted.
public sealed class TimeChangeNotification(long serverTimeDifference) : Notification(Type.TIME_CHANGED)
{
    public readonly long serverTimeDifference = serverTimeDifference;

    /// <summary>
    /// After a difference of 500, another 500 is nothing new, but 700 is.
    /// </summary>
    public override bool IsEquals(object? obj) =>
        base.IsEquals(obj) && obj is TimeChangeNotification other && other.serverTimeDifference == serverTimeDifference;
}

public sealed class TowerTakenNotification() : Notification(Type.TOWER_TAKEN)
{
    /// Set by the listener that has played the animation.
    public bool animationPlayed;
}

public sealed class IdleModeStartedNotification() : Notification(Type.IDLE_MODE_STARTED)
{
    /// <summary>
    /// Each start is news, even directly after another one.
    /// </summary>
    public override bool IsEquals(object? obj) => false;
}

public sealed class BattleCompletedNotification(int battleDataId, int battleCount) : Notification(Type.BATTLE_COMPLETED)
{
    /// <summary>
    /// Neither this nor the count is compared by `IsEquals`, so two battles in a row are equal to
    /// it.
    /// </summary>
    public readonly int battleDataId = battleDataId;
    public readonly int battleCount = battleCount;
}

/// For `UNIT_CONFIG_UPDATE`, `UNIT_INVENTORY_UPDATE`, `UNIT_STAR_UP` and `UNIT_LEVEL`.
public sealed class UnitConfigUpdateNotification(Notification.Type type, int unitId = -1) : Notification(type)
{
    /// <summary>
    /// It is -1 if the sender names no unit. It is not compared: an update for unit 7 after one of
    /// the same type for unit 3 counts as nothing new and needs a sender that forces it.
    /// </summary>
    public readonly int unitId = unitId;
}

public sealed class UnitSkillUnlockedNotification(BattleLib.SkillType skillType) : Notification(Type.SKILL_UNLOCKED)
{
    public readonly BattleLib.SkillType skillType = skillType;
}

public sealed class SchedulerNotification(List<ScheduleEvent>? updatedEvents, List<ScheduleEvent>? removedEvents)
    : Notification(Type.SCHEDULEDEVENT_UPDATED)
{
    public readonly List<ScheduleEvent>? updatedEvents = updatedEvents;
    public readonly List<ScheduleEvent>? removedEvents = removedEvents;

    /// <summary>
    /// The lists are compared by reference, not by content. Two separate lists with the same events
    /// are different, while the same list objects, or null in both places, are equal even if
    /// entries were changed in between.
    /// </summary>
    public override bool IsEquals(object? obj) =>
        base.IsEquals(obj)
        && obj is SchedulerNotification other
        && other.updatedEvents == updatedEvents
        && other.removedEvents == removedEvents;
}

public sealed class MissionListUpdateNotification(int missionListId) : Notification(Type.MISSION_LIST_UPDATE)
{
    public readonly int missionListId = missionListId;
}

/// For `CASTLE_UPDATE` and `CASTLE_WAITING_UPDATE`.
public sealed class CastleUpdateNotification(Notification.Type type, int castleId) : Notification(type)
{
    public readonly int castleId = castleId;
}

public sealed class EventUpdateNotification(int eventId) : Notification(Type.EVENT_UPDATE)
{
    public readonly int eventId = eventId;
}

/// <summary>
/// Carries the same data as `EventUpdateNotification` but under its own type, so listeners of one
/// do not receive the other.
/// </summary>
public sealed class GameplayUpdateNotification(int eventId) : Notification(Type.GAMEPLAY_UPDATE)
{
    public readonly int eventId = eventId;
}

public sealed class FeatureUnlockNotification() : Notification(Type.FEATURE_UNLOCK_ITEM)
{
    /// <summary>
    /// The constructor does not ask for it, so the sender has to set it before posting; otherwise
    /// it is 0.
    /// </summary>
    public int featureUnlockItemId;

    /// <summary>
    /// Several unlocks can follow each other, and none of them may be taken for a repetition.
    /// </summary>
    public override bool IsEquals(object? obj) => false;
}

public sealed class PictureNotification() : Notification(Type.PROFILE_PICTURE)
{
    /// <summary>
    /// Null unless the sender sets it, so listeners have to check.
    /// </summary>
    public AssetReference<Sprite>? asset;
}

public sealed class RenameNotification(string newName = "") : Notification(Type.PROFILE_RENAME)
{
    /// <summary>
    /// Empty if the sender passes no name, so listeners cannot rely on finding one here.
    /// </summary>
    public readonly string newName = newName;
}

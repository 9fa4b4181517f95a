/*
 * Describes a login calendar: its days with their rewards, its popup and pictures, and the
 * conditions that open it. IsUnlocked asks the conditions again on each call, so its answer is not
 * stored here.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

public enum DailyLoginSkin
{
    DEFAULT,
    CHRISTMAS,
}

/// A calendar with a reward for each day.
public sealed class DailyLoginData : RegistryDataObject
{
    /// <summary>
    /// Through Short, a single text can stand for a whole day; it fills loots and leaves id at 0.
    /// </summary>
    [Short(nameof(loots))]
    public sealed class DailyLoginDayData
    {
        public int id;
        public List<Loot> loots = [];
    }

    public string dailyLoginName = "";
    public string trackingName = "";

    [Key("popup")]
    public AssetReference? popupPrefabAsset;
    public DailyLoginSkin skin;

    /// The list of events shows the lowest first.
    [AnyNumber]
    public int popupPriority = 100;
    public List<DailyLoginDayData> days = [];
    public List<GlobalUnlockCondition> unlockConditions = [];
    public bool infinitScheduler;
    public AssetReference? icon;
    public AssetReference? poster;
    public PlayableUnitData? unit;
    public AssetReference? unitSprite;
    public float unitScale = 1;
    public float unitYOffset;

    public bool IsUnlocked() => !unlockConditions.IsLocked();
}

using Tarnwick.Engine;

namespace Tarnwick.Records;

/// An event with levels of difficulty to choose from.
public interface IDifficultyEvent
{
    public class Difficulty
    {
        public virtual bool Available => true;
        public virtual bool HasUnlockCondition => false;

        /// Open now, after it was locked, and not looked at yet.
        public bool IsNew(EventData eventData, int diffId) => Available && HasUnlockCondition && !HasBeenSeen(eventData, diffId);

        public static bool HasBeenSeen(EventData eventData, int diffId) =>
            PlayerFacts.Current.HasSeenDifficulty(eventData.internalId, diffId);

        public static bool HasPopupBeenSeen(EventData eventData, int diffId) =>
            PlayerFacts.Current.HasSeenDifficultyPopup(eventData.internalId, diffId);
    }

    IReadOnlyList<Difficulty> Difficulties { get; }
    AssetReference? DifficultyBg { get; }
    (string, IReadOnlyList<AssetReference>) GetHeaderIconList();
}

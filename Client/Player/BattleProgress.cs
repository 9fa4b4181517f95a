using Tarnwick.Records;

namespace Tarnwick.Client;

/// The next battles to play in a mode.
public class BattleProgress
{
    public BattleData? bestBattle;

    public int GetRegionId() => bestBattle?.regionDataId ?? -1;

    public int GetBattleId() => bestBattle?.internalId ?? -1;
}

public sealed class StoryProgress : BattleProgress
{
    /// The next tower; −1 after the last one.
    public int bossBattleId;
}

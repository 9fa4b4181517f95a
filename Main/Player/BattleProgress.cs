using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// What the player should play next in a mode.
public class BattleProgress(BattleModeEnum mode)
{
    public int type = (int)mode,
        count = 1;
    public BattleData? bestBattle;

    public int GetRegionId() => bestBattle?.regionDataId ?? -1;

    public int GetBattleId() => bestBattle?.internalId ?? -1;
}

public sealed class StoryProgress() : BattleProgress(BattleModeEnum.NORMAL)
{
    /// The next tower to take; 0 after the last one of a region.
    public int bossBattleId;
}

public sealed class MirrorProgress() : BattleProgress(BattleModeEnum.MIRROR);

public sealed class MagicBeanProgress() : BattleProgress(BattleModeEnum.MAGIC_BEAN);

public sealed class FarmingProgress() : BattleProgress(BattleModeEnum.FARMING);

public sealed class SpecialProgress() : BattleProgress(BattleModeEnum.SPECIAL);

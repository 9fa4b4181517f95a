/*
 * Answers a collection of idle rewards; construction sets the source of its loot.
 */
namespace Tarnwick.Records.Wire;

public sealed class CollectIdleRewardsResponse : BaseLootResponse
{
    public IdleManager? idleManager;

    public CollectIdleRewardsResponse() => baseSource = ReceivableSourceEnum.IDLE_MODE_REWARD;
}

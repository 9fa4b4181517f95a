/*
 * Selects the balance that CurrencyItemData.GetQuantity reads from PlayerFacts.
 */
namespace Tarnwick.Records;

public enum CurrencyEnum
{
    MILK,
    GOLD,
    HARD,
    UNIT_LEVELING,
    ENERGY,
    PLAYER_XP,
    HARD_PAID,
    MAGIC_DUST,
}

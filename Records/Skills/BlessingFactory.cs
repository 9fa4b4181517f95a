using BattleLib;

namespace Tarnwick.Records;

/// Creates the battle library's blessings from the content's records.
public static class BlessingFactory
{
    /// A blessing without a skill changes nothing in the battle; it brings more of some rewards.
    public static Blessing CreateBlessing(BlessingData data, int battleCount)
    {
        var skill = SkillFactory.CreateSkill(data.skillData, false) ?? new(-1, []);
        if (data.cantTargetOwnedUnit)
            skill.flags |= SkillInfoFlags.CannotTargetOwnedUnit;
        if (data.cantTargetMercenary)
            skill.flags |= SkillInfoFlags.CannotTargetMercenary;
        return new(skill, data.GetIntValue(), data.targetUnit, battleCount);
    }

    /// Of blessings that do not stack, only the rarest of each kind counts. The position in the list tells how many battles a blessing has
    /// seen.
    public static List<Blessing>? CreateBlessings(List<BlessingData>? blessings)
    {
        if (blessings == null)
            return null;
        var result = new List<Blessing>();
        var single = new OrderedDictionary<int, (BlessingData Data, int Count)>();
        for (var i = 0; i < blessings.Count; i++)
        {
            var (data, count) = (blessings[i], blessings.Count - i);
            if (data.isStackable)
                result.Add(CreateBlessing(data, count));
            else if (!single.TryGetValue(data.blessingId, out var kept) || data.rarity > kept.Data.rarity)
                single[data.blessingId] = (data, count);
        }
        foreach (var (data, count) in single.Values)
            result.Add(CreateBlessing(data, count));
        return result;
    }

    /// The number of blessings of each rarity.
    public static int[] GeneratePerRarityCount(List<BlessingData>? blessings)
    {
        var counts = new int[Enum.GetValues<BlessingRarity>().Length];
        foreach (var blessing in blessings ?? [])
            counts[(int)blessing.rarity]++;
        return counts;
    }
}

using Tarnwick.Engine;

namespace Tarnwick.Records;

/// One floor: the layout of its cells, its chest, and its three kinds of battle.
public sealed class CastleFloorData : DataAsset
{
    public string floorName = "";

    [Key("visual")]
    public AssetReference? prefabFloorRef;

    /// One letter for each cell, see <see cref="CastleRooms.Read"/>.
    public string mapString = "";
    public List<Loot> lootEndChest = [];

    /// Standard, elite and boss battles.
    [Key("battles")]
    public CastleBattleData[] variousCastleBattles = [];

    public CastleBattleData GetCastleBattleData(CastleBattleType type) => variousCastleBattles[(int)type];

    public IReadOnlyCollection<Loot> GetLootsOfBattle(CastleBattleType type) => GetCastleBattleData(type).lootBattle;

    /// What a battle or the chest at the end brings. Other chests are the same on all floors.
    public IReadOnlyCollection<Loot> GetLootsOfRoom(CastleCellType type) =>
        type.Room.Battle is { } battle ? GetLootsOfBattle(battle)
        : type == CastleCellType.FLOOR_END_CHEST ? lootEndChest
        : [];
}

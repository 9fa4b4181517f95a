using System.Security.Cryptography;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// From text and back, and what a battle needs that is to be fought once more.
public sealed partial class BattleRecord
{
    /// With a key only whoever knows it can read the log.
    public string ToJson(bool condensed, string encryptionKey = "")
    {
        var text = Json.Write(this, indented: !condensed);
        return encryptionKey.Length == 0
            ? text
            : Convert.ToBase64String(EncryptionUtils.AesEncrypt(Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes(encryptionKey))!);
    }

    /// A text that was never sealed is read as it stands, whatever the key.
    public static BattleRecord FromJson(string json, string encryptionKey = "")
    {
        if (encryptionKey.Length > 0)
            try
            {
                json = Encoding.UTF8.GetString(
                    EncryptionUtils.AesDecrypt(Convert.FromBase64String(json), Encoding.UTF8.GetBytes(encryptionKey))!
                );
            }
            catch (Exception error) when (error is FormatException or CryptographicException) { }
        return Json.Read<BattleRecord>(json) is { players.Count: 2 } record
            ? record
            : throw new JsonRecordException("This is no battle log: it does not know both sides");
    }

    /// Null when this world has no such battle. Those of a castle are fought against whoever stood there.
    public BattleData? GetBattle()
    {
        var battle = GameDataManager.Current?.registryBattleData.Find(battleId);
        if (battle?.mode != BattleModeEnum.CASTLE || players[1].humanPlayerTeam == null)
            return battle;
        battle = battle.Copy();
        battle.SetEnemies(GetTeam(BattleRecordPlayerType.Bot).ConvertAll(u => u ?? new()));
        return battle;
    }

    public List<PlayableUnitConfig?> GetTeam(BattleRecordPlayerType type) =>
        players[(int)type].humanPlayerTeam?.ConvertAll(u => u.ToUnitConfig()) ?? [];

    public List<List<BlessingData>> GetBlessings() =>
        blessingList.ConvertAll(side => side.Select(GameDataManager.Current!.registryBlessingData.Find).OfType<BlessingData>().ToList());
}

using System.Security.Cryptography;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Reads and writes a log, and restores from it what a replay needs.
public sealed partial class BattleRecord
{
    /// Encrypts the log if there is a key.
    public string ToJson(bool condensed, string encryptionKey = "")
    {
        var text = Json.Write(this, indented: !condensed);
        return encryptionKey.Length == 0
            ? text
            : Convert.ToBase64String(EncryptionUtils.AesEncrypt(Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes(encryptionKey))!);
    }

    /// An unencrypted text is read with any key.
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

    /// The battle with the logged enemies for a castle; null if the content has no such battle.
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

/*
 * Puts an account in an earlier format into a fresh store and checks what the services make of it.
 * The constructor publishes the real world into a temporary folder and starts Services there; Open
 * then writes the JSON as account 1, and Look returns a Call through which the tests read it.
 * xUnit makes a new instance for each case, so no two cases share a folder or a store. One test
 * follows the progress in the story, the other compares everything else before and after.
 */
using System.IO.Compression;
using System.Text;
using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Accounts from when gear opened with the story's last battle. The file is one that had won them all, as it lay in the store.
public sealed class OlderAccountTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-older").FullName;
    readonly Services services;

    public OlderAccountTests()
    {
        RealWorld.Publish(Path.Combine(folder, "published"));
        services = Start();
    }

    Services Start() => new(new() { DataFolder = Path.Combine(folder, "data"), ContentFolder = Path.Combine(folder, "published") });

    public void Dispose()
    {
        // The services go first, because a database file that is still open can keep the folder
        // from being deleted.
        services.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Parsed anew on each call, so a test can cut pieces out of one copy and still compare it with
    /// another.
    /// </summary>
    static JsonObject Stored() =>
        (JsonObject)JsonNode.Parse(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "finished-account.json")))!;

    /// As the old program left it in the store.
    Call Open(JsonObject account)
    {
        using var state = new MemoryStream();
        // The inner block closes the packer before the bytes are taken: Brotli writes its last
        // part on closing, and the row would be cut short without it. ToArray still works on the
        // closed stream.
        using (var packer = new BrotliStream(state, CompressionLevel.Fastest))
            packer.Write(Encoding.UTF8.GetBytes(account.ToJsonString()));
        services.Store.Execute("INSERT INTO accounts (id, state) VALUES (1, $1)", state.ToArray());
        return Look(services);
    }

    static Call Look(Services services) =>
        new()
        {
            Services = services,
            Path = "",
            AccountId = 1,
        };

    /// <summary>
    /// Ordered by region and then by battle within the region. The expectations count from the end
    /// of this list, so they depend on that order.
    /// </summary>
    List<BattleData> Story =>
        [.. services.WithContent().World.Catalogue.GetRegionList(BattleModeEnum.NORMAL)!.regionList.SelectMany(r => r.GetBattleDatas())];

    /// By the number of battles that were won in the last land, with their numbers of that time.
    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    [InlineData(6, true)]
    public void Nobody_wins_a_battle_twice(int won, bool hasGear)
    {
        var account = Stored();
        var progress = account["player"]!["accountBattleHistoryManager"]!;
        var land = progress["battleHistorySummaries"]!["1554"]!["regionBattleHistories"]!.AsObject();
        // With won = 2 the numbers 21, 22, 23 and 445 leave both the history and the taken towers,
        // and the last 6 - 2 = 4 battles of today's story must then be open.
        foreach (var battle in new[] { 19, 20, 21, 22, 23, 445 }.Skip(won))
        {
            land.Remove(battle.ToString());
            var towers = progress["takenTowers"]!.AsArray();
            towers.RemoveAll(t => (int)t! == battle);
        }
        var call = Open(account);
        Assert.Equal(Story.SkipLast(6 - won), Story.Where(call.Facts.IsBattleCompleted));
        Assert.Equal(hasGear, call.Facts.IsBattleFinished(GameConstants.gearsBattleId));
        // Both sides are sorted, so this compares which castles are taken and not the order in
        // which they were.
        Assert.Equal(
            Story.Where(b => b.nodeType == BattleNodeEnum.Type.CASTLE && call.Facts.IsBattleCompleted(b)).Select(b => b.internalId).Order(),
            call.Account.player.accountBattleHistoryManager.takenTowers!.Order()
        );

        // The second time there is nothing left to carry over.
        services.SaveAccount(call.Account);
        // A second Services on the same data folder reads what was just saved, so the result can't
        // come from the memory of the first.
        using var later = Start();
        Assert.Equal(Story.SkipLast(6 - won), Story.Where(Look(later).Facts.IsBattleCompleted));
    }

    [Fact]
    public void Everything_else_stays_and_a_battle_that_is_under_way_can_be_ended()
    {
        var (before, now) = (Stored(), (JsonObject)JsonNode.Parse(Json.WriteBytes(Open(Stored()).Account))!);
        Assert.Equal(Story[^1].internalId, (int)now["server"]!["battle"]!["battleId"]!);
        var errands = Json.Read<AccountMissionsManager>(
            Encoding.UTF8.GetBytes(now["player"]!["accountMissionsManager"]!.ToJsonString())
        )!.missions[1001];
        Assert.Equal(
            2,
            errands.criteriaStatuses.Find(c => c.type == (int)MissionObjectiveType.CLEAR_BATTLE_IN_MODE && c.parameters.Count == 0)?.value
        );
        // The default name is no longer stored.
        Assert.Equal("", (string?)now["player"]!["name"]);
        // What is meant to change is taken out of both copies, so that the comparison at the end
        // covers the remainder. The battle number, the errands and the name were checked above.
        foreach (var account in new[] { before, now })
        {
            account.Remove("ver");
            account["player"]!.AsObject().Remove("name");
            account["server"]!["battle"]!.AsObject().Remove("battleId");
            account["player"]!.AsObject().Remove("accountBattleHistoryManager");
            account["player"]!.AsObject().Remove("accountMissionsManager");
        }
        Assert.Empty(StoredAccountTests.Lost(before, now, ""));
    }
}

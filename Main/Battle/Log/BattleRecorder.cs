/*
 * Fills one BattleRecord while a battle runs and decides when it is sent or written to disk. Init
 * comes first, then both sides are added, then each StartTurn opens an entry that AddAction fills.
 * SetVictory, SetDefeat and Close end in SaveIfNeeded, where two flags and the list of events
 * decide whether anything is saved.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Records a battle. The log is sent to the server if the player asks for it, or at the end if something unusual has happened.
public sealed class BattleRecorder
{
    /// Where logs are saved for developers. Empty for players, whose logs are not saved.
    public static string Folder = "";

    /// Encrypts saved logs if it is set.
    public static string Key = "";

    /// <summary>
    /// Holds the same objects as Record.players, so a unit added through a side here appears in the
    /// log.
    /// </summary>
    readonly Dictionary<PlayerController, BattleRecordPlayer> battleRecordPlayers = [];
    float startTime = -1;
    /// <summary>
    /// Blocks further saves until AddEvent clears it.
    /// </summary>
    bool saveDone;
    bool saveRequested;

    public BattleRecord Record { get; } = new();

    /// <summary>
    /// The first call fixes the start, with -1 meaning not yet set; later calls return the same
    /// value.
    /// </summary>
    public float GetStartTime() => startTime == -1 ? startTime = (float)Clock.Now : startTime;

    public float GetCurrentTime() => (float)Clock.Now - GetStartTime();

    public void Init(BattleLaunchConfig config)
    {
        // A gauge of -1 in the launch settings means that they set none, so the value of the
        // battle applies.
        Record.startUltimateGauge =
            config.initialUltimateGauge == -1 ? config.battle.initialUltimateGaugeValue : config.initialUltimateGauge;
        Record.battleId = config.battle.internalId;
        Record.battleToken = config.battleToken;
        Record.StartTime = GetStartTime();
        Record.gameInfo = new()
        {
            platform = Versioning.GetPlatform(),
            gameVersion = Versioning.GetGameVersion(),
            branch = GitInfo.buildBranch,
            clientVersion = typeof(BattleRecorder).Module.ModuleVersionId.ToString(),
            device = Environment.MachineName,
            userId = User.instance.UserInfo.AccountId,
        };
        // Adds to the list without clearing it, so a second Init would log the blessings twice.
        foreach (var ofSide in config.blessingsList ?? [])
            Record.blessingList.Add(ofSide.ConvertAll(b => b.internalId));
    }

    /// <summary>
    /// The order of calls matters: the reader finds a team by using BattleRecordPlayerType as an
    /// index, so the human side must be added before the bot. It also accepts only logs with
    /// exactly two sides.
    /// </summary>
    BattleRecordPlayer AddPlayer(PlayerController side, BattleRecordPlayerType type, List<BattleRecordPlayerTeamUnit>? team)
    {
        var player = new BattleRecordPlayer
        {
            playerType = type,
            humanPlayerTeam = team,
            unitList = [.. side.GetUnitList().Select(s => new BattleRecordUnit(s.owner.Id, s.unitOnSpot))],
        };
        Record.players.Add(player);
        return battleRecordPlayers[side] = player;
    }

    /// <summary>
    /// An empty place still gets an entry, with unitId 0, so the others keep their positions.
    /// </summary>
    public void AddHumanPlayer(PlayerController side, IReadOnlyList<PlayableUnitConfig?> team) =>
        AddPlayer(side, BattleRecordPlayerType.Human, [.. team.Select(u => new BattleRecordPlayerTeamUnit(u))]);

    /// <summary>
    /// Without savePlayableUnits the team is null, and GetBattle then keeps the enemies of the
    /// content. Enemies that are not playable units become blank entries, which keeps the
    /// positions.
    /// </summary>
    public void AddBotPlayer(PlayerController side, IReadOnlyList<BattleData.Enemy> enemies, bool savePlayableUnits) =>
        AddPlayer(
            side,
            BattleRecordPlayerType.Bot,
            !savePlayableUnits
                ? null
                :
                [
                    .. enemies.Select(e =>
                        e.unitData is not PlayableUnitData
                            ? new()
                            : new BattleRecordPlayerTeamUnit
                            {
                                unitId = e.unitData.internalId,
                                level = e.level,
                                starLevel = e.starLevel,
                                startingHpPercentage = e.startingHpPercentage,
                            }
                    ),
                ]
        );

    /// <summary>
    /// A side that was never added is passed over.
    /// </summary>
    public void AddAdditionalUnit(PlayerController side, Unit unit)
    {
        if (battleRecordPlayers.TryGetValue(side, out var player))
            player.additionalUnitList.Add(new(unit.owner.Id, unit));
    }

    public void StartTurn(int player)
    {
        // The hit points belong to the turn that ends, so they are written before the new entry is
        // added. Dead units are left out, and at the first turn there is nothing to fill.
        if (Record.turnInfoList.LastOrDefault() is { } last)
            foreach (var slot in battleRecordPlayers.Keys.SelectMany(p => p.GetUnitList()))
                if (slot.unitOnSpot.IsAlive())
                    last.unitHpAtEndTurn[slot.owner.Id] = slot.unitOnSpot.BattleLibUnit.currentHp;
        Record.StartTurn(player, GetCurrentTime());
    }

    /// <summary>
    /// Goes to the latest turn; before the first one the action is dropped. A missing unit or
    /// target is logged as 0.
    /// </summary>
    public void AddAction(SlotSelecter? unit, int action, SlotSelecter? target) =>
        Record
            .actionList.LastOrDefault()
            ?.actionList.Add(
                new()
                {
                    timestamp = GetCurrentTime(),
                    unit = unit?.owner.Id ?? 0,
                    action = action,
                    target = target?.owner.Id ?? 0,
                }
            );

    /// <summary>
    /// Only marks the log for saving; it goes out at the next SaveIfNeeded, even if an earlier
    /// state was sent already. The turn counts from 1 and is 0 before the first turn.
    /// </summary>
    public void AddEvent(string message)
    {
        Record.battleRecordEvents.Add(
            new()
            {
                timestamp = GetCurrentTime(),
                turn = Record.actionList.Count,
                eventMessage = message,
            }
        );
        (saveDone, saveRequested) = (false, true);
    }

    public void SetVictory() => End(BattleRecordStatus.Victory);

    public void SetDefeat() => End(BattleRecordStatus.Defeat);

    void End(BattleRecordStatus status)
    {
        Record.battleStatus = status;
        SaveIfNeeded();
    }

    /// A log is sent once, and again only after a new event.
    public void RequestSaveImmediately()
    {
        saveRequested = true;
        SaveIfNeeded();
    }

    /// <summary>
    /// Unlike RequestSaveImmediately, this waits for the end of the battle or for Close.
    /// </summary>
    public void RequestSaveAtEnd() => saveRequested = true;

    void SaveLocally()
    {
        // The invariant format keeps the date in the file name the same in every culture.
        var file = Path.Combine(Folder, FormattableString.Invariant($"BattleRecord-{Record.battleId}-{DateTime.Now:yyyyMMdd-HHmmss}.json"));
        try
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllText(file, Record.ToJson(false, Key));
            Log.Warning("Battle had issues, battle log was saved in " + file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // A failed write is only logged, so the battle goes on and the log counts as saved.
            Log.Error($"The battle log could not be saved: {error.Message}");
        }
    }

    public void SaveIfNeeded()
    {
        // Nothing happens if the current state is saved already, or if there was neither a request
        // nor an event. Two requests in a row thus send one log.
        if (saveDone || !saveRequested && Record.battleRecordEvents.Count == 0)
            return;
        // The first battle of a new player comes before there is an account.
        if (Record.gameInfo.userId.Length > 0)
            LoggingNetworkHelper.SendBattleLog(Record);
        if (Folder.Length > 0)
            SaveLocally();
        (saveDone, saveRequested) = (true, false);
    }

    /// Called when the battle scene is destroyed.
    public void Close() => SaveIfNeeded();

    /// <summary>
    /// Clears turns and events but keeps sides and blessings, which must not be added again. The
    /// start time stays too, so timestamps run on from the first start.
    /// </summary>
    public void Restart(int battleToken)
    {
        Record.StartTime = GetStartTime();
        Record.Restart(battleToken);
    }
}

/*
 * Visits the events that suit the habit, then the bedtime games, and at last a guild. PlayEvents
 * asks the server to start each event and skips those it refuses; a hero's castle then goes to
 * ClimbCastle, while mines and fairs go to PlayHardest, which fights with the shared Fight. The
 * fields entered and hasGuild last from visit to visit, so that openings are noted once and a
 * guild is joined once.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Diary;

/// Mines, fairs, the Moonrise castles, bedtime games and a guild.
sealed partial class Life
{
    readonly HashSet<(int Event, int Opening)> entered = [];
    bool hasGuild;

    void PlayEvents()
    {
        // Events with a hero are for every habit. Players of the story add the mines, and those
        // with errands take everything.
        foreach (
            var happening in World
                .registryEventData.Records.Where(e => habit.Errands || e is HeroEventData || habit.OnlyStory && e is MiningEventData)
                .ToList()
        )
        {
            place = happening.name;
            if (Ask(Calls.StartEvent, new() { playerEventId = happening.internalId }) is not { accountEvent: { } run })
                continue;
            // Mines open every day, so they are only noted once.
            if (entered.Add((happening.internalId, happening is MiningEventData ? 0 : run.schedulerEventId)))
            {
                Notes.New("opens", happening.name);
                Notes.Reach(happening.name);
            }
            switch (happening)
            {
                case HeroEventData hero:
                    ClimbCastle(hero.castleData.internalId);
                    break;
                case MiningEventData mine:
                    PlayHardest(mine, [.. mine.Battles]);
                    break;
                case SpecialEventData fair:
                    PlayHardest(fair, [.. fair.difficulties.Where(d => d.Available).SelectMany(d => d.region.GetBattleDatas())]);
                    break;
            }
        }
        place = "bedtime games";
        // A game that has an entry in the account is not played again. One without an unlock
        // condition counts as open.
        foreach (var game in World.GetMinigameDataList().Values.ToList())
            if (
                !Me.accountMinigameManager.minigames.ContainsKey(game.internalId)
                && game.minigameUnlockCondition?.ConditionIsLocked() != true
                && Ask(Calls.EndMinigame, new() { minigameId = game.internalId }) is { success: true }
            )
                Notes.New("bedtime game", game.name);
        if (habit.Errands)
            JoinGuild();
    }

    /// First the battles that are not won yet, in their order; then the hardest one that can be won, repeatedly.
    void PlayHardest(EventData happening, List<BattleData> battles)
    {
        // Stops at the first battle that is lost or refused. Both lists are read from the account,
        // so a fresh victory counts in the second loop: if 1 to 3 were done, 4 is won and 5 is
        // lost, the repeats begin with 4. They go on until a defeat or a refusal, and then turn to
        // the next easier battle.
        foreach (var battle in battles.Where(b => !Facts.IsBattleCompleted(b)).ToList())
            if (Fight(battle, happening) != true)
                break;
        foreach (var battle in battles.Where(Facts.IsBattleCompleted).Reverse().ToList())
            while (Fight(battle, happening) == true) { }
    }

    void JoinGuild()
    {
        if (hasGuild || !Me.hasCompletedTheFTUE)
            return;
        // The assignment inside the condition is intended: hasGuild becomes true with the first
        // guild that accepts, and a refusal leads on to the next one.
        foreach (var guild in Ask(Calls.SearchGuilds, new())?.list ?? [])
            if (hasGuild = Ask(Calls.JoinGuild, new() { guildId = guild.id }) != null)
            {
                Notes.New("joined", "a guild");
                return;
            }
    }
}

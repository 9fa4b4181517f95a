/*
 * Publishes the real world into a temporary folder, starts a server on it, lets a simulated player
 * live there, and then checks the notes of that life against the battles on its way and the events
 * in the catalogue.
 */
using Tarnwick.Diary;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// The simulated player of the diary, who comes every morning and evening.
public sealed class StoryTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-story").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public async Task The_story_can_be_won_in_a_month_and_each_event_from_the_day_on_which_it_opens()
    {
        RealWorld.Publish(Path.Combine(folder, "published"));
        await using var server = await TestServer.Start(folder);
        // Live is a plain blocking call that would hold a pool thread for the whole simulation, so
        // LongRunning asks for a thread of its own.
        var notes = await Task.Factory.StartNew(
            () =>
            {
                using var life = new Life(server.Services, Habit.Usual[0], new(2027, 2, 28, 19, 0, 0));
                life.Live(35);
                return life.Notes;
            },
            TaskCreationOptions.LongRunning
        );

        Assert.All(notes.Way, battle => Assert.NotNull(notes.DayOf(battle)));
        Assert.All(notes.Way.Take(6), battle => Assert.Equal(0, notes.DefeatsIn(battle)));
        // A first goal that was never won counts as -1, because two missing days would be equal
        // and let the event pass.
        Assert.All(server.Services.World.Catalogue.registryEventData.Records, one =>
            Assert.Equal(notes.DayOf(one.name), notes.DayOf(FirstGoalOf(one)) ?? -1)
        );
    }

    static string FirstGoalOf(EventData one) =>
        one switch
        {
            HeroEventData tower => Life.FloorOf(tower.castleData, 1),
            MiningEventData mine => mine.Battles[0].name,
            SpecialEventData fair => fair.difficulties[0].region.GetBattleDatas()[0].name,
            _ => throw new ArgumentException($"What does one do at {one.name}?"),
        };
}

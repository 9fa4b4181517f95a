/*
 * Checks that what was seen of an event is kept apart by run and by account. Places and
 * difficulties are written through UserHelper into a temporary folder and read back, first for
 * another run and then in the session of another account.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Client.Core;

public sealed class SeenTests : CoreFixture
{
    [Fact]
    public void What_was_seen_of_an_event_belongs_to_one_run_and_one_account()
    {
        const int fair = 3;
        var folder = Directory.CreateTempSubdirectory("tarnwick-seen").FullName;
        UserHelper.Open(folder);
        UserHelper.OpenVornixSession("token", "0", "1", "100000001");
        UserHelper.SetPlacesSeen(fair, 10, 5, 6);
        foreach (var (run, difficulty) in new[] { (10, 0), (10, 2) })
            UserHelper.SetEventDifficultySeen(fair, run, difficulty);
        // Nothing was saved for run 11, so it gives (0, 0) and not the places of run 10.
        Assert.Equal([(5, 6), (0, 0)], new[] { 10, 11 }.Select(run => UserHelper.GetPlacesSeen(fair, run)));
        Assert.Equal([0, 2], UserHelper.GetEventDifficultySeen(fair).Difficulties);
        // The first difficulty of run 11 replaces both that were saved for run 10.
        UserHelper.SetEventDifficultySeen(fair, 11, 1);
        Assert.Equal([1], UserHelper.GetEventDifficultySeen(fair).Difficulties);
        // All paths are new when the fair begins anew.
        UserHelper.ClearEventDifficultySeen(fair);
        Assert.Empty(UserHelper.GetEventDifficultySeen(fair).Difficulties);
        // Without this entry the list would be empty for the second account in any case.
        UserHelper.SetEventDifficultySeen(fair, 11, 1);

        UserHelper.OpenVornixSession("token", "0", "2", "100000002");
        Assert.Equal((0, 0), UserHelper.GetPlacesSeen(fair, 10));
        Assert.Empty(UserHelper.GetEventDifficultySeen(fair).Difficulties);
        Preferences.Close();
        Directory.Delete(folder, true);
    }
}

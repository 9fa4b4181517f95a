/*
 * Checks that settings are kept apart from each other, survive a restart and belong to the right
 * account. The general test finds setters and getters by reflection, takes a reading of all values
 * before and after each call, and compares the two. The others fix defaults, the renewal of
 * sessions, reminders and what signing out leaves behind. Restart opens UserHelper, which is
 * static, on the folder of this instance.
 */
using System.Reflection;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Player;

/// Everything that <see cref="UserHelper"/> saves, found by the names of its methods, so that it includes settings that are new.
public sealed class SavedSettingTests : PlayerFixture
{
    /// <summary>
    /// The test framework makes an instance for each test, so each starts with an empty folder and
    /// sees no settings of another.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-settings").FullName;

    public SavedSettingTests() => Restart();

    void Restart() => UserHelper.Open(folder);

    /// <summary>
    /// Static public methods are chosen by the beginning of their names alone, so a method named in
    /// another way, such as TakeFirst, is not covered.
    /// </summary>
    static IEnumerable<MethodInfo> Methods(params string[] names) =>
        typeof(UserHelper)
            .GetMethods(BindingFlags.Static | BindingFlags.Public)
            .Where(m => names.Any(n => m.Name.StartsWith(n, StringComparison.Ordinal)) && !m.Name.Contains("UserKey"));

    /// All values that can be read. Those that need a name or a number are read for the one that <see cref="Memory"/> makes.
    static Dictionary<string, string> Read() =>
        Methods("Get", "Is", "Load")
            .Where(m => !m.Name.EndsWith("Request", StringComparison.Ordinal) && m.Name != nameof(UserHelper.IsFirst))
            .ToDictionary(
                m => m.Name + "(" + string.Join(", ", m.GetParameters().Select(p => p.ParameterType.Name)) + ")",
                m => Json.Write(m.Invoke(null, [.. m.GetParameters().Select(p => Memory.Make(p.ParameterType))]))
            );

    /// <summary>
    /// Both readings have the same keys, since these are made from the methods. The part from the
    /// bracket on, which keeps overloads apart, is cut off here.
    /// </summary>
    static List<string> Changed(Dictionary<string, string> before, Dictionary<string, string> after) =>
        [.. before.Keys.Where(k => before[k] != after[k]).Select(k => k.Split('(')[0])];

    /// Most settings have one value. A chosen difficulty has also been seen, and two have no name of their own.
    static int ValuesOf(string setting) =>
        setting switch
        {
            nameof(UserHelper.SetEventDifficulty) => 3,
            nameof(UserHelper.SetDone) or nameof(UserHelper.SetZQTokenTTL) => 0,
            _ => 1,
        };

    [Fact]
    public void Each_setting_changes_only_its_own_value_and_survives_a_restart()
    {
        foreach (var method in Methods("Set", "Save"))
        {
            var values = method.GetParameters().Select(p => Memory.Make(p.ParameterType)).ToArray();
            // A setter for which no value can be made is passed over.
            if (values.Contains(null))
                continue;
            // Read anew for each setter, because the values set in earlier rounds stay.
            var before = Read();
            method.Invoke(null, values);
            // For some the first choice is the default.
            if (Changed(before, Read()).Count == 0 && values[^1] is true)
                method.Invoke(null, [.. values[..^1], false]);
            // The names in the tuples only serve to tell which setting failed. After the restart
            // nothing may differ from this reading, so the value must have reached the folder.
            var after = Read();
            Assert.Equal((method.Name, ValuesOf(method.Name)), (method.Name, Changed(before, after).Count));
            Restart();
            Assert.Equal((method.Name, 0), (method.Name, Changed(after, Read()).Count));
        }
    }

    [Fact]
    public void A_new_player_has_these_settings()
    {
        Assert.Equal(
            (true, true, true, true, false),
            (
                UserHelper.IsCrushConfirmPopupEnabled(),
                UserHelper.GetBattleSaveScreen(),
                UserHelper.GetAutoModeKeepForBattleSave(),
                UserHelper.GetVideoResolution(true),
                UserHelper.GetVideoResolution(false)
            )
        );
        // Lists the reminders that are off, so all but WhenClosed are on for a new player.
        Assert.Equal([Reminder.WhenClosed], Enum.GetValues<Reminder>().Where(r => !UserHelper.IsReminded(r)));
        // The first call uses the milestone up: the tuple is evaluated from left to right and has
        // to give true, then false.
        foreach (var milestone in Enum.GetValues<UserHelper.Milestone>())
            Assert.Equal((true, false), (UserHelper.TakeFirst(milestone), UserHelper.TakeFirst(milestone)));
    }

    [Theory]
    [InlineData(11, false)]
    [InlineData(9, true)]
    [InlineData(-1, true)]
    public void A_session_is_renewed_ten_minutes_before_its_end(int minutes, bool isRenewed)
    {
        // The end is passed as text, in milliseconds since 1970. At noon, an end at 12:11 is still
        // far enough away, 12:09 is within the ten minutes, and 11:59 has already passed.
        var end = $"{(long)(noon.AddMinutes(minutes) - DateTime.UnixEpoch).TotalMilliseconds}";
        UserHelper.OpenVornixSession("token", end, "1", "100000001");
        UserHelper.OpenChatSession("token", end);
        Assert.Equal((isRenewed, isRenewed), (UserHelper.ShouldRefreshToken(), UserHelper.ShouldRefreshChatToken()));
    }

    /// Older versions saved some values without an account.
    [Fact]
    public void The_first_account_takes_over_what_was_saved_without_one()
    {
        UserHelper.SetReminded(Reminder.IdleFull, false);
        UserHelper.SetGenericMissionDone(4);
        UserHelper.SetEndStoryPopupShown();
        // The order matters: account 1 takes the values, and account 2, opened after it, must find
        // the defaults. IdleFull was switched off because it is on by default, so its being off
        // can only come from the old value.
        foreach (var (account, isOwn) in new[] { ("1", true), ("2", false) })
        {
            UserHelper.OpenVornixSession("token", "0", account, "100000001");
            Assert.Equal(
                (isOwn, isOwn ? 1 : 0, isOwn),
                (!UserHelper.IsReminded(Reminder.IdleFull), UserHelper.GetGenericMissionDone(4), UserHelper.IsEndStoryPopupShown())
            );
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Each_reminder_has_its_own_switch()
    {
        // All are switched off first, since most are on by default. Each is then on alone, and
        // goes off again before the next, so a shared switch would show as a second entry or a
        // missing one.
        foreach (var reminder in Enum.GetValues<Reminder>())
            UserHelper.SetReminded(reminder, false);
        foreach (var reminder in Enum.GetValues<Reminder>())
        {
            UserHelper.SetReminded(reminder, true);
            Assert.Equal([reminder], Enum.GetValues<Reminder>().Where(UserHelper.IsReminded));
            UserHelper.SetReminded(reminder, false);
        }
    }

    /// Nothing else leads a guest back to the account.
    [Theory]
    [InlineData("guest", true)]
    [InlineData("google.com", false)]
    public void Signing_out_forgets_the_session_but_not_the_guest(string provider, bool isKept)
    {
        // Everything checked below is filled first, as an empty value would otherwise prove
        // nothing.
        UserHelper.OpenFederatedSession("token", "me", provider);
        UserHelper.OpenVornixSession("token", "9", "1", "100000001");
        UserHelper.OpenChatSession("token", "9");
        UserHelper.SetCheckedAccount("me");
        UserHelper.SaveAccountUid("7");
        UserHelper.FinishFtue(true);
        UserHelper.Reset();
        // Only the finished first steps and the provider depend on the kind of account. A guest
        // loses the tokens and ids below as well.
        Assert.Equal((isKept, isKept ? provider : ""), (UserHelper.IsFtueFinished(), UserHelper.GetSessionProvider()));
        // Joined into one text, which is empty only if each part is. If something is left over,
        // the failure shows it.
        Assert.Equal(
            "",
            UserHelper.GetFederatedToken()
                + UserHelper.GetOpenId()
                + UserHelper.GetCheckedAccount()
                + UserHelper.GetZQToken()
                + UserHelper.GetAccountId()
                + UserHelper.GetUserId()
                + UserHelper.LoadAccountUid()
                + UserHelper.GetChatToken()
        );
    }
}

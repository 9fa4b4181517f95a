/*
 * Checks that switching to another account leaves nothing of the former one behind, in memory or
 * in saved settings. Both tests fill the state with foreign values, call Change and then look at
 * what is left. For memory, Memory.Read is compared with the same reading after a new start; for
 * settings, the getters of UserHelper are called by reflection, so that new ones are included
 * without a change here.
 */
using System.Reflection;
using Tarnwick.Client;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// Nothing of an account may reach the next one on the same machine.
public sealed class FormerAccountTests : OnlineGame
{
    void Change()
    {
        User.instance.ResetGuestAccount();
        EnterGame();
    }

    SortedDictionary<string, string> Remembered()
    {
        // Only known accounts ask for their guild by themselves.
        UserInfo.Get().GuildManager.Refresh();
        // The frames let requests begin before the wait for an idle network; otherwise the wait
        // could end before anything was sent.
        Frames(20);
        Until(() => NetworkHelper.instance.IsIdle);
        return Memory.Read();
    }

    [Fact]
    public void After_another_account_the_game_is_as_after_a_new_start()
    {
        EnterGame();
        // A won battle and the values of Memory.Fill must both be there before the change, so that
        // there is something to leave behind.
        Beat(3);
        Memory.Fill();
        Change();
        var after = Remembered();
        Start();
        EnterGame();
        var anew = Remembered();
        Assert.Equal(
            [],
            from place in after.Keys.Union(anew.Keys)
            let pair = (after.GetValueOrDefault(place, "nothing"), anew.GetValueOrDefault(place, "nothing"))
            where pair.Item1 != pair.Item2
            select $"{place} is {pair.Item1}, and {pair.Item2} after a new start"
        );
    }

    static IEnumerable<MethodInfo> SavedValues(params string[] names) =>
        typeof(UserHelper)
            .GetMethods(BindingFlags.Static | BindingFlags.Public)
            .Where(m => names.Any(n => m.Name.StartsWith(n, StringComparison.Ordinal)) && !m.Name.Contains("UserKey"));

    /// <summary>
    /// Memory.Make gives the same values each time, so a getter is asked for the same key that a
    /// setter has used. An argument is null where no value can be made.
    /// </summary>
    static object?[] Arguments(MethodInfo method) => [.. method.GetParameters().Select(p => Memory.Make(p.ParameterType))];

    static Dictionary<string, string> Saved() =>
        SavedValues("Get", "Is", "Load")
            .Where(m => !m.Name.EndsWith("Request", StringComparison.Ordinal) && m.Name != "IsFirst")
            .ToDictionary(m => m.ToString()!, m => Json.Write(m.Invoke(null, Arguments(m))));

    /// Sets all that can be saved. What the next account still finds are settings of the machine.
    [Fact]
    public void The_next_account_finds_only_the_saved_settings_of_the_machine()
    {
        EnterGame();
        var before = Saved();
        // Setters with an argument that cannot be made are skipped.
        foreach (var method in SavedValues("Set", "Save"))
            if (Arguments(method) is var values && values.All(v => v != null))
                method.Invoke(null, values);
        var filled = Saved();
        Change();
        var after = Saved();
        // Listed are the values that the setters changed and that the new account still finds. A
        // key is the method's signature, such as "System.String GetLang()", and its second piece
        // after the split is the name.
        Assert.Equal(
            ["GetAutoModeKeepForBattleSave", "GetBattleSpeedSave", "GetBattleUltimateSave", "GetLang", "GetVideoResolution", "IsReminded"],
            filled.Keys.Where(k => filled[k] != before[k] && filled[k] == after[k]).Select(k => k.Split(' ', '(')[1]).Order()
        );
    }
}

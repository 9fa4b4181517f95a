/*
 * Lets a developer change the account, the server's clock and the running battle. Give and
 * GoForward hand a name and a JSON body to Order, which starts Send as a routine on User; after a
 * successful answer the player's state catches up with the server. The battle actions work on the
 * running battle directly and do nothing when there is none.
 */
using System.Text.Json.Nodes;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Developer;

/// The actions of the debug menu.
static class DebugTools
{
    /// The account id is needed for the debug calls of the server.
    public static void CopyAccountId() => Input.WriteClipboard(UserHelper.GetAccountId());

    public static void Give(params ReadOnlySpan<(int Amount, string Item)> presents)
    {
        foreach (var (amount, item) in presents)
            Order(
                "give",
                new()
                {
                    ["account"] = Account,
                    ["item"] = item,
                    ["amount"] = amount,
                }
            );
    }

    /// <summary>
    /// Fractions of a minute are cut off: 90 seconds are sent as 1.
    /// </summary>
    public static void GoForward(TimeSpan time) => Order("clock", new() { ["minutes"] = (int)time.TotalMinutes });

    /// <summary>
    /// An id that is not a number, or does not fit into an int, becomes 0.
    /// </summary>
    static int Account => int.TryParse(UserHelper.GetAccountId(), out var id) ? id : 0;

    /// Only works with a server that was started with debug calls.
    static void Order(string name, JsonObject order) =>
        User.instance.StartRoutine(Send(NetworkHelper.GetServerUrl(ApiEndpoint.DIRECT_URL).Replace("{0}", "/developer/" + name), order));

    static System.Collections.IEnumerator Send(string address, JsonObject order)
    {
        // Disposed only when the routine ends, so status and text can still be read after the
        // wait.
        using var request = new WebRequest("POST", address) { Body = System.Text.Encoding.UTF8.GetBytes(order.ToJsonString()) };
        yield return request.Send();
        if (request.IsConnectionError || request.Status >= 400)
            Log.Warning($"{address}: {request.Text}");
        else
            User.instance.CatchUp();
    }

    public static void EndBattle(bool isVictory)
    {
        if (BattleRunner.Instance is { } runner)
            runner.StartRoutine(isVictory ? runner.OnPlayerWin() : runner.OnPlayerLose());
    }

    public static void FillUltimateBar() => BattleRunner.Instance?.AddCustomSkillEnergy(GameConstants.ultimateSkillGaugeSize, null);
}

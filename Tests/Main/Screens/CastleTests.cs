using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Castle;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// A castle with a wounded hero, and a cup of tea in the bag.
public sealed class CastleTests : ScreenGame
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "ca57ca57ca00",
            SmallWorld.Heroes,
            CastleGame.Content("\"cellar\", \"roof\"")
        );

    [Fact]
    public void The_castle_reads_as_in_its_book()
    {
        Begin();
        var history = UserInfo.Get().CastleHistoryManager;
        var isOpen = false;
        history.StartCastle(1, () => isOpen = true);
        Until(() => isOpen && NetworkHelper.instance.IsIdle);
        static void Wound(AccountCastle run) => run.GetPlayerUnit(7, CastleUnitType.OWNED).currentHp = 40;
        AtServer(() =>
        {
            Give(1, "tea");
            var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
            Wound(account.player.accountCastleManager.accountCastleMap[1]);
            server.Services.SaveAccount(account);
        });
        Wound(history.castles[1]);
        Read(() => At(ScreenType.CASTLE));
        Compare("castle");
    }
}

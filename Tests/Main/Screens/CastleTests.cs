/*
 * Plays a castle run and checks its screens against the book "castle". The test starts castle 1,
 * puts the same wound into the server's account and the client's history, and then goes from
 * screen to screen with Read. Changes to records and history stay in force for the Reads that
 * follow, so their order matters, and Compare comes last.
 */
using Tarnwick.Client;
using Tarnwick.Main.Menus.Castle;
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
        // The callback alone is not enough: castle 1 is looked up in the server's account below,
        // so the requests have to be through as well.
        Until(() => isOpen && NetworkHelper.instance.IsIdle);
        static void Wound(AccountCastle run) => run.GetPlayerUnit(7, CastleUnitType.OWNED).currentHp = 40;
        AtServer(() =>
        {
            Give(1, "tea");
            var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
            Wound(account.player.accountCastleManager.accountCastleMap[1]);
            server.Services.SaveAccount(account);
        });
        // The client holds a castle object of its own, which saving the account does not touch, so
        // unit 7 is set to 40 here too.
        Wound(history.castles[1]);
        Read(() => At(ScreenType.CASTLE));

        // One blessing for all, one for a class, and one for a hero, which is the rarest.
        var blessings = GameDataManager.Current!.registryBlessingData.Records.ToList();
        // ToList copies the list but not the records, so these changes reach the blessings in the
        // registry itself.
        blessings[1].targetType = BlessingData.TargetType.SpecificClass;
        (blessings[2].targetType, blessings[2].targetUnit) = (BlessingData.TargetType.SpecificUnit, "dorabel");
        blessings[2].rarity = BlessingRarity.Epic;
        var ids = blessings.ConvertAll(b => b.internalId);
        Read(() => new CastleChooseBlessingLayerData(1, ids, () => { }), presses: false);
        Read(() => new CastleChooseBlessingLayerData(1, ids[..2], () => { }), presses: false);
        history.castles[1].blessingList.AddRange(ids);
        Read(() => At(ScreenType.CASTLE_BLESSING_LIST_POPUP));
        // Emptied again, so that the rooms and battles below are read without blessings.
        history.castles[1].blessingList.Clear();
        // A cell type whose Room is null fails this pattern too. Rooms with a battle are left to
        // the battle popup below.
        foreach (var room in Enum.GetValues<CastleCellType>().Where(r => r.Room is { Battle: null, IsClosed: false }))
            Read(() => new CastleCellDetailPopupData(room, 0, () => { }));
        var loots = GameDataManager.Current.registryCastleData.Find(1)!.GetLootsOfBattle(0, CastleBattleType.Standard);
        foreach (var battle in Enum.GetValues<CastleBattleType>())
            Read(() =>
                new CastleBattlePopupData(
                    [.. UserInfo.Get().UnitManager.GetUnitList()],
                    90,
                    70,
                    "2",
                    loots,
                    battle,
                    "castle-hall-1",
                    () => { },
                    battle != CastleBattleType.Boss
                )
            );
        Compare("castle");
    }
}

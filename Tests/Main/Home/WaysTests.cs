/*
 * Tests two menus that depend on progress: the missions page without missions, and a menu whose
 * mode button is hidden, locked, opened and then plain. The second test uses Way as a recording
 * button, builds a new Ways menu for each look and wins battles in between, so nothing can be
 * carried over in the menu object itself.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;
using static Tarnwick.Main.UI.IUnlockButton.State;

namespace Tarnwick.Tests.Main.Home;

/// A menu with one mode: the first battle unlocks the menu, the second one the mode.
public sealed class WaysTests : OnlineGame
{
    sealed class Way : IUnlockButton
    {
        public readonly List<IUnlockButton.State> states = [];
        public int openings;

        /// <summary>
        /// Keeps the states in order of arrival, so the test can compare the whole sequence and not
        /// only the last one.
        /// </summary>
        public void Init(IUnlockButton.State state, string conditionText) => states.Add(state);

        public void Unlock() => openings++;
    }

    sealed class Ways : MenuWithUnlockButtons
    {
        public required bool isCovered;

        public override bool ScreenNotReady => isCovered;
    }

    [Fact]
    public void Without_errands_their_page_says_so()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        var menu = Arrive<MenuMissions>();
        Assert.Equal("MISSIONS_NONE", menu.owner.Words());
        Assert.Empty(World.All<MissionPanel>());
    }

    [Fact]
    public void A_new_mode_is_unlocked_with_an_animation_once()
    {
        isOneSided = true;
        EnterGame();
        var way = new Way();
        void Look(bool isCovered = false)
        {
            var ways = new Ways
            {
                isCovered = isCovered,
                modeLockedId = 3,
                modes = [new() { battleID = 4, modeButton = way }],
            };
            var menu = new SceneObject("Ways", ways);
            Scenes.Active.Add(menu);
            Frames(3);
            menu.DestroyNow();
        }
        void Win(int battle) =>
            UserInfo
                .Get()
                .BattleHistoryManager.FinishBattle(
                    GameDataManager.Current!.GetBattleDataList()[battle],
                    new() { isVictory = true, star = 3 },
                    null
                );
        Look();
        Win(3);
        Look();
        Win(4);
        Look(isCovered: true);
        Assert.Equal(0, way.openings);
        Look();
        Look();
        // The five looks in order: nothing won gives HIDDEN, battle 3 gives LOCKED, battle 4 gives
        // OPENING. The covered look does not use up the animation, so OPENING comes once more
        // before BASIC.
        Assert.Equal([HIDDEN, LOCKED, OPENING, OPENING, BASIC], way.states);
        Assert.Equal(1, way.openings);
    }
}

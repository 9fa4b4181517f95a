/*
 * Checks StateMachine with states that note their callbacks in one shared list, which is compared
 * with the expected order at the end.
 */
using Tarnwick.Main.Core;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Core;

public sealed class StateMachineTests : CoreFixture
{
    sealed class State(string name, List<string> told) : StateMachineState
    {
        public override void OnEnter()
        {
            base.OnEnter();
            told.Add($"{name} begins");
        }

        public override void OnLeaveState() => told.Add($"{name} waits");

        public override void OnBackToState() => told.Add($"{name} goes on");

        public override void FinishState()
        {
            base.FinishState();
            told.Add($"{name} ends");
        }
    }

    [Fact]
    public void A_new_state_suspends_the_one_below_until_it_has_finished()
    {
        const int walk = 1,
            talk = 2,
            sleep = 3;
        List<string> told = [];
        var machine = new StateMachine();
        foreach (var (id, name) in new[] { (walk, "walk"), (talk, "talk"), (sleep, "sleep") })
            machine.RegisterState(id, () => new State(name, told));
        machine.RegisterTransitionList(walk, talk);
        machine.SetCurrentState(walk);
        // Only the step from walk to talk is registered, so this request is refused without an
        // exception and walk stays current.
        machine.SetCurrentState(sleep);
        Assert.Equal(walk, machine.GetCurrentStateId());
        machine.SetCurrentState(talk);
        machine.GetCurrentState()!.FinishState();
        // The note "talk ends" is written after base.FinishState has run, so its place before
        // "walk goes on" shows that Update wakes walk.
        machine.Update();
        Assert.Equal(["walk begins", "walk waits", "talk begins", "talk ends", "walk goes on"], told);
    }
}

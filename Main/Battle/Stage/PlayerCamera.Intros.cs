using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// How the camera opens the battle and each turn. The battle waits for the reports of both.
public sealed partial class PlayerCamera
{
    // The tags with which the animation states report.
    public const int BattleIntro = 1;
    public const int TurnIntro = 2;

    const float opening = 2.2f;
    const float lean = 0.16f;
    const float leanSeconds = 0.55f;

    string? awaitedTurnState;

    /// With the state and its tag.
    public event Action<StateInfo, int>? OnAnimationEndEventReceived;

    public void OnBattleStart()
    {
        animator.SetTrigger("Battle_intro");
        StartCheckCameraAnimationEnd();
    }

    public void OnPlayerTurnStart() => BeginTurn("Player_introB", "Opponent_introB");

    public void OnOpponentTurnStart() => BeginTurn("Opponent_introB", "Player_introB");

    void BeginTurn(string on, string off)
    {
        animator.SetBool(on, true);
        animator.SetBool(off, false);
        awaitedTurnState = on;
        StartCheckCameraAnimationUpdate();
    }

    void StartCheckCameraAnimationEnd() => Listen(state => state.OnStateExitCallback += OnAnimationEnd);

    void StartCheckCameraAnimationUpdate() => Listen(state => state.OnStateUpdateCallback += OnCameraAnimationUpdate);

    void EndCheckCameraAnimationEnd() => Listen(_ => { });

    void Listen(Action<AnimationStateBehaviour> how)
    {
        foreach (var state in animator.Behaviours<AnimationStateBehaviour>())
        {
            state.OnStateExitCallback -= OnAnimationEnd;
            state.OnStateUpdateCallback -= OnCameraAnimationUpdate;
            how(state);
        }
    }

    void OnAnimationEnd(StateInfo state, int tag) => OnAnimationEndEventReceived?.Invoke(state, tag);

    /// Once, as soon as the movement of this turn is over, however long a frame took. The state of the turn before may still be there for a moment.
    void OnCameraAnimationUpdate(StateInfo state, int tag)
    {
        if (state.normalizedTime < 1 || awaitedTurnState == null || !state.IsName(awaitedTurnState))
            return;
        awaitedTurnState = null;
        EndCheckCameraAnimationEnd();
        OnAnimationEndEventReceived?.Invoke(state, tag);
    }

    /// From the enemies over to the heroes and back to the middle; then a little to whoever acts.
    AnimatorController Intros()
    {
        var home = owner.position;
        var size = Size;
        Curve x = new((0, 2.1f), (0.5f, 2.1f), (1.5f, -0.5f), (opening, 0)),
            y = new((0, -0.5f), (0.5f, -0.5f), (opening, 0)),
            zoom = new((0, 0.78f), (0.5f, 0.78f), (opening, 1));
        var open = new AnimationClip("Battle_intro", opening)
        {
            tracks =
            [
                time =>
                {
                    owner.position = home + new System.Numerics.Vector3(x.At(time), y.At(time), 0);
                    SetSize(size * zoom.At(time));
                },
            ],
        };
        Transition toPlayer = new("Player_introB", Condition.On("Player_introB")),
            toOpponent = new("Opponent_introB", Condition.On("Opponent_introB")),
            toOpening = new("Battle_intro", Condition.Trigger("Battle_intro"));
        return new()
        {
            states =
            [
                new("Rest", Lean("Rest", 0, 0)) { ways = [toOpening, toPlayer, toOpponent] },
                new("Battle_intro", open)
                {
                    ways = [Transition.AtEnd("Rest")],
                    behaviours = [() => new AnimationStateBehaviour { tag = BattleIntro }],
                },
                new("Player_introB", Lean("Player", -lean, leanSeconds))
                {
                    ways = [toOpening, toOpponent, new("Rest", Condition.Off("Player_introB"))],
                    behaviours = [() => new AnimationStateBehaviour { tag = TurnIntro }],
                },
                new("Opponent_introB", Lean("Opponent", lean, leanSeconds))
                {
                    ways = [toOpening, toPlayer, new("Rest", Condition.Off("Opponent_introB"))],
                    behaviours = [() => new AnimationStateBehaviour { tag = TurnIntro }],
                },
            ],
        };

        AnimationClip Lean(string name, float to, float seconds)
        {
            var speed = 0f;
            return new(name, seconds)
            {
                tracks = [_ => owner.position = home with { X = Smooth.Follow(owner.position.X, home.X + to, ref speed, 0.25f) }],
            };
        }
    }
}

using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The camera's intros of the battle and of each turn. The battle waits for their ends.
public sealed partial class PlayerCamera
{
    // The tags of the two animation states.
    public const int BattleIntro = 1;
    public const int TurnIntro = 2;

    const float opening = 2.2f;
    const float lean = 0.16f;
    const float leanSeconds = 0.55f;

    string? awaitedTurnState;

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

    /// Raises the event once, when the movement of this turn is over, even with long frames. The state of the previous turn may still be
    /// active for a moment.
    void OnCameraAnimationUpdate(StateInfo state, int tag)
    {
        if (state.normalizedTime < 1 || awaitedTurnState == null || !state.IsName(awaitedTurnState))
            return;
        awaitedTurnState = null;
        EndCheckCameraAnimationEnd();
        OnAnimationEndEventReceived?.Invoke(state, tag);
    }

    /// The intro of the battle moves from the enemies to the middle, and back so far that none of them leaves the picture. That of a turn
    /// moves slightly towards the acting side.
    AnimatorController Intros()
    {
        var home = owner.position;
        var size = Size;
        Curve x = new((0, 2.1f), (0.5f, 2.1f), (opening, 0)),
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

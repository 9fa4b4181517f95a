/*
 * Builds the one state graph that units share, driven by animator parameters and triggers. Idle is
 * the hub: actions, hits and custom animations start from it or a similar resting state and return
 * to it when their clip ends. With ActionType 3, "Ultimate Prepare" plays the first part,
 * StartActionStep the main one, and FinishUltimate together with StartActionStep the last. Some
 * actions share triggers, so ActionType must be set to tell them apart. Where conditions overlap,
 * as for Flourish and Idle, the narrower transition is listed first; keep that order.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The animation states of all units. Each figure has clips with the same names.
static class UnitAnimator
{
    /// An action: its value in the parameter "ActionType", its clip, and the triggers of its first and last part.
    static readonly (int Type, string Clip, string Prepare, string Finish)[] actions =
    [
        (1, "Action A", "PrepareAttack", "FinishAttack"),
        (2, "Action B", "PrepareSupport", "FinishSupport"),
        (3, "Ultimate", "Ultimate Prepare", "FinishUltimate"),
        (4, "Action C", "PrepareAttack", "FinishSupport"),
        (5, "Action D", "PrepareAttack", "FinishSupport"),
        (6, "Action E", "PrepareAttack", "FinishSupport"),
    ];

    /// The "ActionType" without an action: the unit only poses, in menus and after a victory.
    public const int Pose = 0;

    /// <summary>
    /// Sets the number of both transitions and states, so the two stay in step. Clips are named
    /// CustomAnim1 to CustomAnim5.
    /// </summary>
    const int customAnimations = 5;

    /// Units move twice as fast as the run animation was made for.
    const float hurry = 2;

    static readonly Transition toIdle = Transition.AtEnd("Idle");

    /// These transitions are possible whenever the unit is idle.
    static readonly Transition[] ways =
    [
        new("Flourish", Condition.Trigger("StartAction"), Condition.Is("ActionType", Pose)),
        new("Idle", Condition.Trigger("StartAction")),
        .. actions.Select(a => new Transition(
            $"Full Action.PrepareAction.{a.Clip} Prepare",
            Condition.Trigger(a.Prepare),
            Condition.Is("ActionType", a.Type)
        )),
        .. actions.Select(a => new Transition(
            $"Full Action.FinishAction.{a.Clip} Finish",
            Condition.Trigger(a.Finish),
            Condition.Trigger("StartActionStep"),
            Condition.Is("ActionType", a.Type)
        )),
        .. Enumerable
            .Range(1, customAnimations)
            .Select(n => new Transition($"CustomAnim{n}", Condition.Trigger("StartActionStep"), Condition.Is("CustomAnim", n))),
        .. actions.Select(a => new Transition(
            $"Full Action.{a.Clip}",
            Condition.Trigger("StartActionStep"),
            Condition.Is("ActionType", a.Type)
        )),
        new("Die", Condition.Trigger("DeadTrigger")),
        new("HitBig", Condition.Trigger("HitBig")),
        new("HitSmall", Condition.Trigger("HitSmall")),
        new("Idle Menu", Condition.Trigger("IdleMenu")),
        new("Run", Condition.Above("Speed", 0.1f)),
    ];

    /// <summary>
    /// Kept out of the shared list because the Incapacitated state uses that list too and would
    /// otherwise have a transition to itself.
    /// </summary>
    static readonly Transition toIncapacitated = new("Incapacitated", Condition.On("Incapacitated"));

    /// <summary>
    /// Static fields are initialised in textual order, so this must stay below the actions and
    /// transitions it reads. Transitions find their states by name, so both spellings must match. A
    /// small hit can be interrupted by a big one, but not the reverse. Death ends in Lie, which is
    /// left only when "Dead" is switched off. The main action states have no behaviour and so
    /// report neither start nor end.
    /// </summary>
    public static readonly AnimatorController Controller = new()
    {
        states =
        [
            new("Idle", Clip("Idle", true))
            {
                // An "Idles" value of 0.5 leads to the variant, and 1, being above 0.5, to Ready.
                // At 0 the unit stays here until a trigger or its speed moves it on.
                ways =
                [
                    .. ways,
                    toIncapacitated,
                    new("Idle Variant", new Condition("Idles", Test.Is, UnitRandomIdleAnimationBehaviour.Variant)),
                    new("Ready", Condition.Trigger("Activate")),
                    new("Ready", Condition.Above("Idles", UnitRandomIdleAnimationBehaviour.Variant)),
                ],
                behaviours = [static () => new UnitRandomIdleAnimationBehaviour()],
            },
            new("Idle Variant", Clip("Idle Variant"))
            {
                ways = [.. ways, toIncapacitated, new("Ready", Condition.Trigger("Activate")), toIdle],
            },
            new("Idle Menu", Clip("Idle Variant")) { ways = [.. ways, toIdle] },
            new("Ready", Clip("Ready", true))
            {
                ways = [.. ways, toIncapacitated, new("Idle", Condition.Below("Idles", 0.9f))],
                behaviours = [static () => new UnitRandomIdleAnimationBehaviour()],
            },
            new("Run", Clip("Run", true)) { speed = hurry, ways = [new("Idle", Condition.Below("Speed", 0.1f))] },
            new("Incapacitated", Clip("Incapacitated", true)) { ways = [.. ways, new("Idle", Condition.Off("Incapacitated"))] },
            new("Flourish", Clip("Ultimate Finish")) { ways = [toIdle] },
            .. actions.Select(a => Reported($"Full Action.PrepareAction.{a.Clip} Prepare", a.Clip + " Prepare", toIdle)),
            .. actions.Select(a => Reported($"Full Action.FinishAction.{a.Clip} Finish", a.Clip + " Finish", toIdle)),
            .. actions.Select(a => new AnimatorState($"Full Action.{a.Clip}", Clip(a.Clip)) { ways = [toIdle] }),
            .. Enumerable
                .Range(1, customAnimations)
                .Select(n => new AnimatorState($"CustomAnim{n}", Clip($"CustomAnim{n}")) { ways = [toIdle] }),
            Reported(
                "HitSmall",
                "Hit Small",
                new("Die", Condition.Trigger("DeadTrigger")),
                new("HitBig", Condition.Trigger("HitBig")),
                new("HitSmall", Condition.Trigger("HitSmall")),
                toIdle
            ),
            Reported("HitBig", "Hit Big", new("Die", Condition.Trigger("DeadTrigger")), new("HitBig", Condition.Trigger("HitBig")), toIdle),
            Reported("Die", "Die", Transition.AtEnd("Lie")),
            new("Lie", Clip("Lie", true)) { ways = [new("Stand Up", Condition.Off("Dead"))] },
            Reported("Stand Up", "Stand Up", toIdle),
        ],
    };

    /// <summary>
    /// Looping clips here belong to states that are left by a condition. The others play once and
    /// need a transition at their end.
    /// </summary>
    static AnimationClip Clip(string name, bool loop = false) => new(name) { loop = loop };

    /// A state that reports its end.
    static AnimatorState Reported(string path, string clip, params Transition[] ways) =>
        new(path, Clip(clip)) { ways = ways, behaviours = [static () => new AnimationStateBehaviour()] };
}

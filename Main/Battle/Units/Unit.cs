using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// A unit on the field. The battle library has already calculated each result; the unit shows it, and its visible health, shield and
/// effects follow the animation. Its files: identity and figure (this one), company, health, playback of results, queries, states, turn.
public sealed partial class Unit : Component
{
    public enum State
    {
        Idle,
        PrepareAction,
        MoveToTarget,
        Action,
        ReturnToPos,
        FinishAction,
        Hit,
        Dying,
        Dead,
        Resurrect,
    }

    const float bossSize = 1.2f;

    readonly SkeletonOutline outline = new();

    /// By `FxLayerEnum`. They remain when the unit gets another figure.
    readonly SceneObject[] fxAttachNodes = Array.ConvertAll(Enum.GetNames<FxLayerEnum>(), name => new SceneObject(name));
    readonly SceneObject hitFxPosition = new("HitFx");
    UnitVisualConfig? originalUnitVisual;

    /// Null until it has been loaded.
    public UnitVisualConfig? currentUnitVisual { get; private set; }
    AssetReference? originalUnitVisualAssetReference;
    UnitAIData? currentAI;
    UnitAIData? startingAI;
    bool loaded;
    public bool canBeSkeleton = true;
    bool holdsEffects;
    int loadNumber;

    public BattleLib.Unit BattleLibUnit { get; private set; }
    public AbstractUnitConfig UnitConfig { get; private set; }

    public SlotSelecter SlotSelecter { get; }
    public PlayerController Controller => SlotSelecter.controller;
    public BattleRunner Battle => Controller.battleRunner;
    public BattleUnitSlot UnitSlot => SlotSelecter.battleUnitSlot;
    public BattleSceneManager.TeamSide TeamSide => Controller.teamSlot.side;

    public event Action<Unit>? OnUnitTurnStartEvent;
    public event Action<Unit>? OnUnitTurnEndEvent;
    public event Action<Unit>? OnUnitTurnSkipEvent;
    public event Action<Unit>? OnUnitAssistFinished;

    public Unit(SlotSelecter place, AbstractUnitConfig config, UnitAIData? mind)
    {
        SlotSelecter = place;
        Become(config, mind);
    }

    /// Creates the unit's object, with nodes for effects and the outline of the selected unit.
    public SceneObject Build() =>
        new("Unit", this)
        {
            hitFxPosition,
            new SceneObject("Outline", outline) { Active = false },
            fxAttachNodes,
        };

    /// Makes this object show the unit that is now in its position. Objects of dead units are reused for summoned ones.
    [MemberNotNull(nameof(BattleLibUnit), nameof(UnitConfig), nameof(health))]
    public void Become(AbstractUnitConfig config, UnitAIData? mind)
    {
        BattleLibUnit = SlotSelecter.unitSlot!.unit!;
        BattleLibUnit.clientRef = this;
        UnitConfig = config;
        currentAI = startingAI = mind;
        health = new(BattleLibUnit, spent => OnSkillEffectEnd(spent, true));
        canBeSkeleton = true;
    }

    /// Shows the unit. Its figure is loaded in a later frame.
    public void Init()
    {
        loaded = false;
        owner.position = UnitSlot.owner.position;
        UnitConfig.PreloadSkillFxs();
        startingAI?.PreloadContent();
        DestroyDeathAnim();
        // The previous unit may have died during an action and cannot return from it.
        if (action != null && CurrentState is > State.Idle and < State.Hit)
            EndAction(action);
        CreateStateMachine();
        StartRoutine(LoadVisual(++loadNumber));
    }

    /// Waits a frame, so that the creator of the unit can subscribe to its events.
    IEnumerator LoadVisual(int number)
    {
        yield return null;
        var data = UnitConfig.GetUnitData();
        var assets = AddressableAssetManager.instance;
        if (assets != null && !holdsEffects)
        {
            holdsEffects = true;
            var ready = false;
            assets.LoadEffects(() => ready = true);
            while (!ready)
                yield return null;
        }
        if (assets == null || data?.prefabAssetReference is not { IsSet: true } reference)
        {
            Log.Error($"{data?.unitNameReference} has no figure");
            TakeVisual(null, null);
            yield break;
        }
        assets.InstantiateUnitAsync(
            reference,
            owner,
            visual =>
            {
                // The unit may have been removed or reused while its figure was loading.
                if (!this.IsAlive() || number != loadNumber)
                    assets.ReleaseUnit(visual, reference);
                else
                    TakeVisual(visual, reference);
            },
            false
        );
    }

    void TakeVisual(UnitVisualConfig? visual, AssetReference? reference)
    {
        if (visual == null)
        {
            var plain = UnitTemplates.StandIn();
            owner.Add(plain);
            visual = plain.Need<UnitVisualConfig>();
        }
        var (previous, before) = (originalUnitVisual, originalUnitVisualAssetReference);
        originalUnitVisual = visual;
        originalUnitVisualAssetReference = reference;
        currentUnitVisual = null;
        // Heroes of the player's size would look smaller than their guards.
        if (IsBoss && UnitConfig.GetUnitData() is PlayableUnitData)
            visual.owner.localScale = new(bossSize);
        // The life bar of a boss is at the edge of the screen, so its place is free for the signs above it.
        if (IsBoss)
            visual.topIndicatorPosition.localPosition = visual.lifeBarPosition.localPosition;
        visual.Init(UnitConfig.GetUnitData()?.visualSkin ?? "", ShouldDisplayUltimatePortait());
        SetCurrentUnitVisual(visual, false);
        loaded = true;
        Release(previous, before);
        Battle.RegisterUnit(this);
        DieIfDue();
    }

    static void Release(UnitVisualConfig? visual, AssetReference? reference)
    {
        if (visual == null)
            return;
        visual.ReleaseUltimatePortrait();
        if (reference != null)
            AddressableAssetManager.instance.ReleaseUnit(visual, reference);
        else if (visual.IsAlive())
            visual.owner.Destroy();
    }

    /// Moves all attached objects to the new figure.
    public void SetCurrentUnitVisual(UnitVisualConfig visual, bool ignoreScale)
    {
        if (visual == currentUnitVisual)
            return;
        var old = currentUnitVisual;
        currentUnitVisual = visual;
        visual.SetOwningUnit(this);
        visual.hurtSound ??= BattleSounds.Of($"hurt-{UnitConfig.GetUnitData()?.raceMask.SplitFlags().FirstOrDefault()}".ToLowerInvariant());
        if (old.IsAlive())
        {
            old.unitAnimationEventListener.OnTriggerEventReceived -= PlaySoundWithEvent;
            var (from, to) = (old.owner, visual.owner);
            to.SetParent(from.Parent);
            (to.localPosition, to.localRotation) = (from.localPosition, from.localRotation);
            if (!ignoreScale)
                to.localScale = from.localScale;
        }
        visual.SetTeamSide(TeamSide);
        visual.unitAnimationEventListener.OnTriggerEventReceived += PlaySoundWithEvent;
        if (ShouldDisplayUltimatePortait())
            visual.isCurrentPlayerUnit = true;
        visual.ShowUnit();
        visual.owner.Active = true;
        Attach(hitFxPosition, visual.hitFxPosition ?? visual.owner);
        for (var i = 0; i < fxAttachNodes.Length; i++)
            Attach(fxAttachNodes[i], visual.GetFxAttachNodes((FxLayerEnum)i));
        outline.SetSourceObject(visual.skeleton);
        Attach(outline.owner, visual.outline ?? visual.owner);
        if (old.IsAlive())
        {
            visual.InitUnitVisualStateFromModel(old);
            old.HideUnit();
            old.owner.Active = false;
        }
        ApplyFreezeLook();
        // The new figure does not report the end of the old one's animation.
        if (CurrentState is State.Hit or State.Dying)
            stateMachine!.GetCurrentState()!.FinishState();
    }

    public void ResetToOriginalVisual(bool ignoreScale)
    {
        if (originalUnitVisual != null)
            SetCurrentUnitVisual(originalUnitVisual, ignoreScale);
    }

    static void Attach(SceneObject node, SceneObject to)
    {
        node.SetParent(to);
        node.localPosition = Vector3.Zero;
        node.localRotation = 0;
        node.localScale = Vector2.One;
    }

    /// Figure, effects and AI have been loaded.
    public bool IsLoaded() => loaded && currentAI?.IsContentPreloaded() != false && UnitConfig.AreSkillFxsPreloaded();

    public (List<UnitAIData>, AbstractUnitConfig) GetDataToUnload() =>
        ([.. new[] { startingAI, currentAI }.OfType<UnitAIData>().Distinct()], UnitConfig);

    public void ResetLoadedEffects()
    {
        RemoveSkillEffects();
        var (minds, config) = GetDataToUnload();
        config.UnloadPreloadedFx();
        foreach (var mind in minds)
            mind.UnloadPreloadedContent();
    }

    protected override void OnFrame() => stateMachine?.Update();

    protected override void OnDestroy()
    {
        Battle.UnregisterUnit(this);
        ResetLoadedEffects();
        Controller.RemoveUnit(this);
        Release(originalUnitVisual, originalUnitVisualAssetReference);
        if (holdsEffects)
            AddressableAssetManager.instance.ReleaseEffects();
    }
}

using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The visual part of a unit, in battles and menus: its figure, and nodes for bars, texts and effects. Figures face right;
/// <see cref="SetTeamSide"/> turns them.
public sealed partial class UnitVisualConfig : Component
{
    /// How far before its target the unit stands for certain skills.
    public sealed record ActionAttackRangeConfig(SkillType skillTypes, SceneObject transform);

    public sealed record PrepareSound(SkillType skillType, BattleAudio prepareSound);

    /// The parent of the figure, which is hidden or turned with it.
    public required SceneObject unitGraphObject;
    public required SkeletonRenderer skeleton;
    public required Animator animator;
    public required UnitAnimationEventListener unitAnimationEventListener;

    /// The figure at rest with its hat and weapon, in its own space.
    public required Area body;

    public required SceneObject targetPoint;

    /// The distance to a target, measured from the unit's own place.
    public required SceneObject attackRange;
    public SceneObject? ultimateRange;
    public List<ActionAttackRangeConfig> customAttackRange = [];
    public required SceneObject lifeBarPosition;
    public required SceneObject textPosition;
    public required SceneObject bottomIndicatorPosition;
    public required SceneObject topIndicatorPosition;
    public SceneObject? selection;
    public SceneObject? outline;
    public SceneObject? hitFxPosition;

    /// By `FxLayerEnum`.
    public SceneObject?[] fxAttachNodes = new SceneObject?[Enum.GetValues<FxLayerEnum>().Length];

    /// What the camera follows during the ultimate; by default the middle of the figure.
    public SceneObject? ultimateCameraFollowNode;
    public bool hasUltimateCameraAnimation = true;
    public float ultimateCameraZoom = 1.3f;
    public float graveScale = 1;
    public AssetReference? ultimateGraphAssetReference;
    public BattleAudio? hurtSound;
    public BattleAudio? ultimateSound;
    public List<BattleAudio> actionSound = [];
    public List<PrepareSound> prepareSounds = [];

    /// The portrait for ultimates.
    public SkeletonData? ultimateGraph;
    public bool isCurrentPlayerUnit;
    BattleSceneManager.TeamSide teamSide;
    Unit? unit;

    public void Init(string skin, bool loadUlti)
    {
        if (skin.Length > 0)
            skeleton.Skeleton?.SetSkin(skin);
        totalHitTranslation = 0;
        flashTime = 0;
        shakeTime = 0;
        shakeValue = 0;
        isShaking = false;
        isCurrentPlayerUnit = false;
        unit = null;
        teamSide = BattleSceneManager.TeamSide.Left;
        if (!loadUlti || !Assets.IsKnown(ultimateGraphAssetReference))
            return;
        var assets = AddressableAssetManager.instance;
        assets.LoadUltimatePortrait(ultimateGraphAssetReference!, portrait =>
        {
            if (this.IsAlive())
                ultimateGraph = portrait;
            else if (portrait != null)
                assets.ReleaseUltimatePortrait(ultimateGraphAssetReference!);
        });
    }

    public void ReleaseUltimatePortrait()
    {
        if (ultimateGraph != null)
            AddressableAssetManager.instance.ReleaseUltimatePortrait(ultimateGraphAssetReference!);
        ultimateGraph = null;
    }

    public void HideUnit() => unitGraphObject.Active = false;

    public void ShowUnit() => unitGraphObject.Active = true;

    public void SetOwningUnit(Unit? value) => unit = value;

    /// The ring on the ground. Only the player's units have one.
    public void Select() => selection?.Active = isCurrentPlayerUnit;

    public void UnSelect() => selection?.Active = false;

    /// A hit animation is playing or about to start.
    public bool IsReeling =>
        animator.State is var state && (state.IsName("HitSmall") || state.IsName("HitBig"))
        || animator.IsTriggerSet("HitSmall")
        || animator.IsTriggerSet("HitBig");

    /// Changes the speed of the animation as soon as this state is playing. A later call replaces this one.
    public void ChangeSpeedAtThisState(string stateName, float speed)
    {
        StopRoutine(speedChange);
        speedChange = StartRoutine(Change());

        System.Collections.IEnumerator Change()
        {
            while (!animator.State.IsName(stateName))
                yield return null;
            animator.speed = speed;
        }
    }

    Routine? speedChange;

    public void StopSpeedChange() => StopRoutine(speedChange);

    public SceneObject GetFxAttachNodes(FxLayerEnum layer) => fxAttachNodes[(int)layer] ?? owner;

    public SceneObject GetAttackRangeForSkillType(SkillType type) =>
        type == SkillType.Ultimate && ultimateRange != null
            ? ultimateRange
            : customAttackRange.Find(c => (c.skillTypes & type) != 0)?.transform ?? attackRange;

    public SceneObject GetUltimateCameraFollowNode() => ultimateCameraFollowNode ?? GetFxAttachNodes(FxLayerEnum.MiddleFront);

    public BattleAudio? GetActionSound(int id) => actionSound.ElementAtOrDefault(id);

    public BattleAudio? GetPrepareSound(SkillType type) => prepareSounds.Find(s => (s.skillType & type) != 0)?.prepareSound;

    public static string GetCustomAnimationName(UnitCustomAnimation animation) =>
        animation == UnitCustomAnimation.None ? "" : $"CustomAnim{(int)animation}";

    /// A random point on the body. It uses the free random generator, because the other one decides the battle.
    public Vector3 ComputeHitFxPosition()
    {
        if (hitFxPosition?.Get<BoxShape>() is not { } area)
            return Vector3.Zero;
        var bounds = area.Bounds;
        var x = bounds.Min.X + bounds.Width * (float)RandomHelper.GetNextDouble();
        var y = bounds.Min.Y + bounds.Height * (float)RandomHelper.GetNextDouble();
        return new(x, y, hitFxPosition.Depth);
    }

    /// Turns the unit and all its nodes to the other side.
    public void SetTeamSide(BattleSceneManager.TeamSide side)
    {
        if (side == teamSide)
            return;
        teamSide = side;
        skeleton.owner.localScale = new(side == BattleSceneManager.TeamSide.Right ? -1 : 1, 1);
        var nodes = new HashSet<SceneObject?>(fxAttachNodes)
        {
            skeleton.owner,
            targetPoint,
            attackRange,
            ultimateRange,
            ultimateCameraFollowNode,
            textPosition,
            lifeBarPosition,
            topIndicatorPosition,
            bottomIndicatorPosition,
            hitFxPosition,
        };
        nodes.UnionWith(customAttackRange.Select(c => c.transform));
        foreach (var node in nodes)
            if (node != null)
                node.localPosition = node.localPosition with { X = -node.localPosition.X };
    }

    /// Copies the current position and pose of the unit's previous figure.
    public void InitUnitVisualStateFromModel(UnitVisualConfig model)
    {
        totalHitTranslation = model.totalHitTranslation;
        flashTime = model.flashTime;
        shakeTime = model.shakeTime;
        shakeValue = model.shakeValue;
        isShaking = model.isShaking;
        unitColor = model.unitColor;
        (skeleton.owner.localPosition, lookShift) = (new(Back * totalHitTranslation + shakeValue, 0, 0), Vector2.Zero);
        foreach (var name in (ReadOnlySpan<string>)["Dead", "Incapacitated"])
            animator.SetBool(name, model.animator.GetBool(name));
        foreach (var name in (ReadOnlySpan<string>)["Speed", "Idles"])
            animator.SetFloat(name, model.animator.GetFloat(name));
        selection?.Active = model.selection?.Active == true;
        UpdateUnitColor();
    }
}

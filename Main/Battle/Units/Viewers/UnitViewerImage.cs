using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// An animated hero in a menu. The hero stands in its own <see cref="UnitViewport"/>, which the image shows. To use the settings of a
/// screen: <c>new UnitViewerSimple { viewer = viewer }.Init(record, config, 1, record.unitDetailScaleModifier, 0, false)</c>.
public sealed class UnitViewerImage : Component, INeedsRect
{
    /// Creates the image for a screen. A hero of ordinary height fills four fifths of the rectangle's height; feet and weapons may extend
    /// beyond it.
    public static UnitViewerImage Create(RectTransform rect)
    {
        var viewer = new UnitViewerImage
        {
            rawImage = new() { raycastTarget = true },
            button = new() { isSoft = false },
        };
        return new SceneObject("Unit", rect, viewer.rawImage, viewer.button) { viewer.loadingIcon }.Add(viewer);
    }

    public static SceneObject Create(RectTransform rect, out UnitViewerImage viewer) => (viewer = Create(rect)).owner;

    public required WorldImage rawImage;
    public Button? button;

    public UnitViewerUpdater updater = new();

    public readonly SceneObject loadingIcon = Skin.Art("sign-clock", Skin.Middle(90, 90), new SlowTurn()).Hidden();

    Action<PlayableUnitConfig?>? onUnitClickCallback;
    PlayableUnitConfig? unitConfig;
    UnitViewport? unitViewport;
    UnitVisualReference? currentAssetReference;
    BattleSceneManager.TeamSide teamSide;
    Tween? fadeTween;
    string trigger = "";
    bool isGeyedOut;
    bool visualLoaded;
    bool isReleasePlanned;

    public UnitData? UnitData { get; private set; }
    public UnitVisualConfig? UnitVisualConfig { get; private set; }

    /// A figure with its skin. Several heroes may share a figure.
    sealed record UnitVisualReference(string Key, string Skin);

    public int GetLayer() => unitViewport?.Layer ?? 0;

    public bool IsVisualLoaded() => visualLoaded;

    protected override void OnCreate()
    {
        button?.onClick.Add(() => onUnitClickCallback?.Invoke(unitConfig));
        UpdateButton();
    }

    /// A button without a purpose would refuse the tap, and be a stop for the keyboard.
    void UpdateButton() => button?.Enabled = onUnitClickCallback != null;

    /// With a relative size the camera size of the hero's record is used, and the image is scaled instead.
    public void Init(
        UnitData unitData,
        PlayableUnitConfig? unitConfig,
        float scaleModifier,
        float unitShiftY,
        float unitShiftYRatio,
        float unitScaleModifier,
        int layer,
        string trigger,
        bool relativeSize
    )
    {
        UnitData = unitData;
        this.unitConfig = unitConfig;
        this.trigger = trigger;
        if (relativeSize)
        {
            var size = unitData.cameraSize;
            owner.localScale = new(1 / size * unitScaleModifier);
            unitShiftY = size / (unitShiftYRatio * unitScaleModifier) * unitShiftY;
            unitScaleModifier = size;
        }
        UpdateButton();
        if (!unitViewport.IsAlive())
        {
            unitViewport = new();
            Scenes.Active.Add(new("UnitViewport", unitViewport));
        }
        unitViewport.Init(layer, unitShiftY, rawImage);
        Display(unitScaleModifier * scaleModifier);
        updater.Init(unitConfig);
    }

    /// Replaces the hero.
    public void SetUnit(UnitData unitData, float scaleModifier)
    {
        UnitData = unitData;
        Display(scaleModifier);
    }

    UnitVisualReference? Wanted => UnitData?.prefabAssetReference is { } reference ? new(reference.Key, UnitData.visualSkin) : null;

    public void Display(float scale)
    {
        if (Wanted is not { } wanted || wanted == currentAssetReference)
            return;
        loadingIcon.Active = true;
        ReleaseVisual();
        if (!unitViewport.IsAlive() || wanted.Key.Length == 0)
            return;
        AddressableAssetManager.instance.InstantiateUnitAsync(
            new(wanted.Key),
            unitViewport.owner,
            visual => InstantiateDone(visual, wanted, scale),
            true
        );
    }

    /// Releases a hero that was loaded too late: the view has been closed or shows another one.
    void InstantiateDone(UnitVisualConfig? visual, UnitVisualReference arrived, float scale)
    {
        visualLoaded = true;
        if (!this.IsAlive() || UnitData == null)
            ReleaseVisual();
        if (!this.IsAlive() || visual == null || arrived == currentAssetReference || arrived != Wanted)
        {
            AddressableAssetManager.instance.ReleaseUnit(visual, new(arrived.Key));
            return;
        }
        loadingIcon.Active = false;
        (currentAssetReference, UnitVisualConfig) = (arrived, visual);
        visual.Init(arrived.Skin, false);
        visual.SetTeamSide(teamSide);
        if (trigger.Length > 0)
            visual.animator.SetTrigger(trigger);
        visual.owner.localScale *= scale;
        visual.owner.SetLayerBelow(rawImage.layer);
        visual.ForceGreyout(isGeyedOut);
    }

    void ReleaseVisual()
    {
        if (currentAssetReference != null)
            AddressableAssetManager.instance.ReleaseUnit(UnitVisualConfig, new(currentAssetReference.Key));
        (currentAssetReference, UnitVisualConfig) = (null, null);
    }

    /// Removes the hero.
    public void Deactivate()
    {
        (UnitData, unitConfig) = (null, null);
        loadingIcon.Active = false;
    }

    public void Fade(float alpha, float duration)
    {
        fadeTween?.Kill();
        void Show(float value) => rawImage.color = rawImage.color.WithAlpha(value);
        if (duration <= 0)
            Show(alpha);
        else
            fadeTween = new(this, rawImage.color.A, alpha, duration, Show) { unscaled = true };
    }

    public void SetTeamSide(BattleSceneManager.TeamSide side)
    {
        teamSide = side;
        UnitVisualConfig?.SetTeamSide(side);
    }

    /// For heroes that the player does not own.
    public void ForceGreyout(bool force)
    {
        isGeyedOut = force;
        UnitVisualConfig?.ForceGreyout(force);
    }

    public void TriggerAnimator(string name) => UnitVisualConfig?.animator.SetTrigger(name);

    /// Called with the hero's configuration.
    public void SetOnClickCallback(Action<PlayableUnitConfig?>? action)
    {
        onUnitClickCallback = action;
        UpdateButton();
    }

    protected override void OnEnable()
    {
        if (unitViewport.IsAlive())
            unitViewport.owner.Active = true;
        KeepThroughSceneChange();
    }

    protected override void OnDisable()
    {
        if (unitViewport.IsAlive())
            unitViewport.owner.Active = false;
        if (isReleasePlanned)
            return;
        isReleasePlanned = true;
        SceneFieldManager.instance.sceneLoadedCallback += Release;
    }

    public void Release()
    {
        ReleaseVisual();
        if (unitViewport.IsAlive())
            unitViewport.owner.Destroy();
        unitViewport = null;
        fadeTween?.Kill();
        fadeTween = null;
        KeepThroughSceneChange();
    }

    void KeepThroughSceneChange()
    {
        if (isReleasePlanned)
            SceneFieldManager.instance.sceneLoadedCallback -= Release;
        isReleasePlanned = false;
    }

    protected override void OnDestroy() => Release();
}

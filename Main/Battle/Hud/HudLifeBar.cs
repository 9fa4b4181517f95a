using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// The life bar above a unit. The front fill drops with each hit; the one behind follows after the last hit of a skill.
public sealed class HudLifeBar : Component
{
    const int hpPerSegment = 1000;
    const int maxSegmentCount = 10;

    /// About how long the fills take to follow.
    const float followSeconds = 0.35f;

    /// A smaller difference is not animated.
    const float close = 0.1f;

    /// The fills begin here, because the class sign covers the left end of the bar.
    const float start = 14;

    // The bar of a unit that has left its position would cover others.
    const float hideSeconds = 0.1f;
    const float returnSeconds = 0.15f;

    public readonly Image hardMask;
    readonly Image softMask = Fill("life-trail");
    public readonly SceneObject delimiterNode = new("Delimiters", RectTransform.Fill(start, 4, 4, 4));
    readonly CanvasGroup group = new();
    readonly Label? unitName;
    readonly HudSkillIconList skillIconList;
    readonly Hud hud;
    readonly Unit unit;
    readonly bool isBoss;

    /// The width of a bar with its class sign.
    const float width = 150;

    /// How far the bar is above its usual place.
    float lift;
    float liftVelocity;
    float softVelocity;
    float hardVelocity;
    float targetAmount;
    bool updateSoftMask;
    bool updateHardMask;

    Vector2 Size => isBoss ? new(520, 40) : new(120, 32);

    float MaxHp => Math.Max(1, unit.BattleLibUnit.GetTotalStats().hp);

    float ShareOf(float health) => Math.Max(0, health) / MaxHp;

    /// The bar of a boss is wider, with a name, and has a fixed position.
    public HudLifeBar(Hud hud, Unit unit, string look, bool isBoss)
    {
        this.hud = hud;
        this.unit = unit;
        this.isBoss = isBoss;
        hardMask = Fill("life-" + look);
        skillIconList = new(unit);
        // Between neighbours there is no room for more.
        if (!isBoss)
            skillIconList.nbIcons = 3;
        if (isBoss)
            unitName = Skin.Words("", 34, wrap: false, smallest: 16);
    }

    static Piece Fill(string name) => new(name) { fill = ImageFill.Horizontal, raycastTarget = false };

    protected override void OnCreate()
    {
        unit.OnDamageReceivedEvent += OnDamage;
        unit.OnHealReceivedEvent += OnHeal;
        unit.OnSkillEffectReceivedEvent += OnEffect;
        unit.OnSkillEffectEndEvent += OnEffect;
        unit.OnVisibleHealthCorrected += OnCorrected;
    }

    /// Shows the current unit. The objects of dead units are reused for summoned ones.
    public void Init()
    {
        owner.Active = unit.GetVisibleHP() > 0;
        targetAmount = hardMask.fillAmount = softMask.fillAmount = ShareOf(unit.BattleLibUnit.currentHp);
        UpdateLifeBarDelimiters();
        skillIconList.Refresh();
        if (unitName != null && unit.UnitConfig.GetUnitData() is { } data)
            unitName.text =
                data.GetNameLoca().ToUpper(TextProvider.culture)
                + (data.titleLoca.Length > 0 ? $"  <size=70%><color=#FFC94A>{TextProvider.GetText(data.titleLoca)}</color></size>" : "");
        FollowUnit();
    }

    protected override void OnDestroy()
    {
        unit.OnDamageReceivedEvent -= OnDamage;
        unit.OnHealReceivedEvent -= OnHeal;
        unit.OnSkillEffectReceivedEvent -= OnEffect;
        unit.OnSkillEffectEndEvent -= OnEffect;
        unit.OnVisibleHealthCorrected -= OnCorrected;
    }

    void OnDamage(Unit hit, UnitDamageInfo info, bool absorbed)
    {
        Drop();
        if (info.isLastHit)
            ForceLastHit();
    }

    void OnHeal(Unit healed, UnitDamageInfo info)
    {
        Drop();
        updateSoftMask = updateHardMask = true;
        if (unit.GetVisibleHP() > 0)
            owner.Active = true;
    }

    void OnEffect(Unit bearer, SkillEffect? effect)
    {
        if (effect?.Kind.ChangesMaximum() != true)
            return;
        UpdateLifeBarDelimiters();
        UpdateLifebar();
    }

    void OnCorrected(Unit corrected) => UpdateLifebar();

    void Drop() => targetAmount = hardMask.fillAmount = ShareOf(unit.GetVisibleHP());

    public void UpdateLifebar()
    {
        Drop();
        ForceLastHit();
    }

    public void ForceLastHit() => updateSoftMask = true;

    public void FollowUnit()
    {
        if (!isBoss && unit.currentUnitVisual?.lifeBarPosition is { } anchor)
            owner.rect!.anchoredPosition = hud.PlaceOf(anchor.position);
    }

    /// Bars of nearer units come first.
    public static int ByDepth(HudLifeBar a, HudLifeBar b) => a.Row.CompareTo(b.Row);

    float Row => unit.UnitSlot.owner.position.Y;

    /// Rises above the bars of nearer units that it would overlap, together with everything else above the unit's head.
    public void KeepClearOf(ReadOnlySpan<HudLifeBar> nearer)
    {
        const float seconds = 0.15f;
        var (wanted, usual) = (0f, owner.rect!.anchoredPosition - new Vector2(0, lift));
        if (TakesRoom)
            foreach (var other in nearer)
            {
                var way = other.owner.rect!.anchoredPosition - usual;
                if (other.TakesRoom && MathF.Abs(way.X) < width && way.Y > wanted - Height && way.Y < wanted + other.Height)
                    wanted = way.Y + Height;
            }
        lift = Smooth.Follow(lift, wanted, ref liftVelocity, seconds);
        unit.currentUnitVisual?.RaiseSigns(lift / hud.PointsPerUnit);
    }

    bool TakesRoom => !isBoss && owner.ActiveInHierarchy && !unit.IsAway;

    /// The least distance to a bar below, with room for the icons of effects.
    float Height => skillIconList.IsEmpty ? 44 : 92;

    public void UpdateLifeBarDelimiters()
    {
        foreach (var old in delimiterNode.Children.ToArray())
            old.DestroyNow();
        var segments = Math.Min(maxSegmentCount, ((int)MaxHp + hpPerSegment - 1) / hpPerSegment);
        for (var k = 1; k < segments; k++)
        {
            var place = new Vector2((float)k / segments, 0.5f);
            delimiterNode.Add(
                new SceneObject(
                    "Delimiter",
                    new RectTransform
                    {
                        anchorMin = place,
                        anchorMax = place,
                        sizeDelta = new(2.5f, 21),
                    },
                    new Image { color = Skin.Outline.WithAlpha(0.5f), raycastTarget = false }
                )
            );
        }
    }

    protected override void OnFrame()
    {
        var step = unit.IsAway && !isBoss ? -Clock.Step / hideSeconds : Clock.Step / returnSeconds;
        group.alpha = Math.Clamp(group.alpha + step, 0, 1);
        var wasMoving = updateSoftMask;
        Move(softMask, ref updateSoftMask, ref softVelocity);
        if (wasMoving && !updateSoftMask && unit.GetVisibleHP() <= 0)
            owner.Active = false;
        Move(hardMask, ref updateHardMask, ref hardVelocity);
    }

    void Move(Image mask, ref bool moves, ref float velocity)
    {
        if (!moves)
            return;
        mask.fillAmount = Smooth.Follow(mask.fillAmount, targetAmount, ref velocity, followSeconds);
        if (MathF.Abs(mask.fillAmount - targetAmount) >= close)
            return;
        mask.fillAmount = targetAmount;
        (moves, velocity) = (false, 0);
    }

    protected override void OnAfterAnimation() => FollowUnit();

    public SceneObject Build()
    {
        var size = Size;
        return new(
            "LifeBar",
            new RectTransform
            {
                anchorMin = isBoss ? new(0.5f) : default,
                anchorMax = isBoss ? new(0.5f) : default,
                sizeDelta = size,
            },
            group,
            this,
            isBoss ? new ReservedEdge(126) : null
        )
        {
            Skin.Art("life-frame", RectTransform.Fill()),
            new SceneObject("Soft", RectTransform.Fill(start, 4, 4, 4), softMask),
            new SceneObject("Hard", RectTransform.Fill(start, 4, 4, 4), hardMask),
            delimiterNode,
            new SceneObject("Classes", RectTransform.At(Anchor.MiddleLeft, -26, 0, 46, 46), new HudClassIconList(unit)),
            new SceneObject("Effects", RectTransform.At(Anchor.LowerLeft, 18, -50, size.X, 46), skillIconList),
            unitName == null ? null : new SceneObject("Name", RectTransform.At(Anchor.UpperCenter, 0, 44, size.X + 260, 40), unitName),
        };
    }
}

using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

public sealed class HudLifeBarConfig
{
    public int hpPerSegment = 1000;
    public int maxSegmentCount = 10;

    /// About how long the fills take to catch up, in seconds.
    public float softDamageGaugeSpeed = 0.35f,
        hardDamageGaugeSpeed = 0.35f;
}

/// A unit's health over its head. The front fill drops with each hit; the one behind waits for the last hit of a skill and then follows.
public sealed class HudLifeBar : Component
{
    /// Nearer than this the fill jumps.
    const float close = 0.1f;

    /// Whoever still stands has at least that much in sight.
    const float lastDrop = 0.05f;

    public required Image hardMask;
    public required Image softMask;
    public required SceneObject delimiterNode;
    public HudSkillIconList? skillIconList;
    public HudClassIconList? classIconList;
    public Label? unitName;

    Hud hud = null!;
    Unit unit = null!;
    HudLifeBarConfig config = new();
    float softVelocity;
    float hardVelocity;
    float targetAmount;
    bool updateSoftMask;
    bool updateHardMask;
    bool followUnit;
    bool alreadyInit;

    float MaxHp => Math.Max(1, unit.BattleLibUnit.GetTotalStats().hp);

    float ShareOf(float health) => health <= 0 ? 0 : Math.Max(lastDrop, health / MaxHp);

    public void Init(Hud hud, Unit unit, HudLifeBarConfig config, bool follow)
    {
        this.hud = hud;
        this.unit = unit;
        this.config = config;
        followUnit = follow;
        if (!alreadyInit)
        {
            alreadyInit = true;
            unit.OnDamageReceivedEvent += OnDamage;
            unit.OnHealReceivedEvent += OnHeal;
            unit.OnSkillEffectReceivedEvent += OnEffect;
            unit.OnSkillEffectEndEvent += OnEffect;
            unit.OnVisibleHealthCorrected += OnCorrected;
        }
        targetAmount = hardMask.fillAmount = softMask.fillAmount = ShareOf(unit.BattleLibUnit.currentHp);
        UpdateLifeBarDelimiters();
        skillIconList?.Init(unit);
        classIconList?.Init(unit);
        if (unitName != null && unit.UnitConfig.GetUnitData() is { } data)
            unitName.text =
                data.GetNameLoca().ToUpperInvariant() + (data.titleLoca.Length > 0 ? " " + TextProvider.GetText(data.titleLoca) : "");
        if (followUnit)
            FollowUnit();
        if (unit.GetVisibleHP() <= 0)
            owner.SetActive(false);
    }

    protected override void OnDestroy()
    {
        if (!alreadyInit)
            return;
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
            owner.SetActive(true);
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
        if (unit.currentUnitVisual?.lifeBarPosition is { } anchor)
            owner.rect!.anchoredPosition = hud.PlaceOf(anchor.position);
    }

    public void UpdateLifeBarDelimiters()
    {
        foreach (var old in delimiterNode.Children.ToArray())
            old.DestroyNow();
        var segments = Math.Min(config.maxSegmentCount, ((int)MaxHp + config.hpPerSegment - 1) / config.hpPerSegment);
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
        var wasMoving = updateSoftMask;
        Move(softMask, ref updateSoftMask, ref softVelocity, config.softDamageGaugeSpeed);
        if (wasMoving && !updateSoftMask && unit.GetVisibleHP() <= 0)
            owner.SetActive(false);
        Move(hardMask, ref updateHardMask, ref hardVelocity, config.hardDamageGaugeSpeed);
    }

    void Move(Image mask, ref bool moves, ref float velocity, float time)
    {
        if (!moves)
            return;
        mask.fillAmount = Smooth.Follow(mask.fillAmount, targetAmount, ref velocity, time);
        if (MathF.Abs(mask.fillAmount - targetAmount) >= close)
            return;
        mask.fillAmount = targetAmount;
        (moves, velocity) = (false, 0);
    }

    protected override void OnAfterAnimation()
    {
        if (followUnit)
            FollowUnit();
    }

    /// "ally" or "foe". A boss has a broad one with its name.
    public static SceneObject Create(string look, bool isBoss = false)
    {
        var size = isBoss ? new Vector2(520, 40) : new(120, 32);
        Piece Fill(string name) => new(name) { fill = ImageFill.Horizontal, raycastTarget = false };
        Piece hard = Fill("life-" + look),
            soft = Fill("life-trail");
        var delimiters = new SceneObject("Delimiters", RectTransform.Fill(4, 4, 4, 4));
        var name = isBoss ? Skin.Words("", 30) : null;
        if (name != null)
            (name.wrap, name.smallestSize) = (false, 16);
        var bar = new HudLifeBar
        {
            hardMask = hard,
            softMask = soft,
            delimiterNode = delimiters,
            unitName = name,
        };
        return new(
            "LifeBar",
            new RectTransform
            {
                anchorMin = isBoss ? new(0.5f) : default,
                anchorMax = isBoss ? new(0.5f) : default,
                sizeDelta = size,
            },
            bar,
            isBoss ? new ReservedEdge(126) : null
        )
        {
            Skin.Art("life-frame", RectTransform.Fill()),
            new SceneObject("Soft", RectTransform.Fill(4, 4, 4, 4), soft),
            new SceneObject("Hard", RectTransform.Fill(4, 4, 4, 4), hard),
            delimiters,
            HudClassIconList.Create(RectTransform.At(Anchor.MiddleLeft, -26, 0, 46, 46), out bar.classIconList),
            HudSkillIconList.Create(RectTransform.At(Anchor.LowerLeft, 18, -50, size.X, 46), isBoss ? 8 : 3, out bar.skillIconList),
            name == null ? null : new SceneObject("Name", RectTransform.At(Anchor.UpperCenter, 0, 44, size.X + 260, 40), name),
        };
    }
}

/*
 * Shows a unit's health as two fills and keeps them in step with the unit's events. The handlers
 * call Drop, which reads the visible health and sets targetAmount and the front fill at once;
 * updateSoftMask then lets OnFrame move the rear fill to the same target. Init sets the whole bar
 * without animation and has to run again when the object serves another unit. The bar of an
 * ordinary unit follows its figure after each animation step, while that of a boss stays where it
 * is.
 */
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

    public readonly Image hardMask;
    readonly Image softMask = Fill("life-trail");
    public readonly SceneObject delimiterNode = new("Delimiters", RectTransform.Fill(start, 4, 4, 4));
    readonly Label? unitName;
    readonly HudSkillIconList skillIconList;
    readonly Hud hud;
    readonly Unit unit;
    readonly bool isBoss;

    /// <summary>
    /// Smooth.Follow keeps its speed here from one frame to the next, separately for each fill.
    /// </summary>
    float softVelocity;
    float hardVelocity;
    float targetAmount;
    bool updateSoftMask;
    bool updateHardMask;

    Vector2 Size => isBoss ? new(520, 40) : new(120, 32);

    /// <summary>
    /// At least 1, so that ShareOf never divides by zero.
    /// </summary>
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
        // Target and both fills start with the same share, so there is nothing to catch up with.
        targetAmount = hardMask.fillAmount = softMask.fillAmount = ShareOf(unit.BattleLibUnit.currentHp);
        UpdateLifeBarDelimiters();
        skillIconList.Refresh();
        if (unitName != null && unit.UnitConfig.GetUnitData() is { } data)
            unitName.text =
                data.GetNameLoca().ToUpper(TextProvider.culture)
                + (data.titleLoca.Length > 0 ? " " + TextProvider.GetText(data.titleLoca) : "");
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

    /// <summary>
    /// With two hits of 1000 on a maximum of 5000, the front goes from 1 to 0.8 and 0.6, while the
    /// rear stays at 1 until the last hit and then moves to 0.6 in one go.
    /// </summary>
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
        // Brings back a bar that was hidden when the health ran out.
        if (unit.GetVisibleHP() > 0)
            owner.Active = true;
    }

    void OnEffect(Unit bearer, SkillEffect? effect)
    {
        // A new maximum changes the share even if the health stays the same: 2000 of 4000 is 0.5,
        // but 2000 of 5000 is 0.4. The number of segments can change too. Other effects, or none,
        // leave the bar alone.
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
        // Without a figure, the bar keeps its last place.
        if (!isBoss && unit.currentUnitVisual?.lifeBarPosition is { } anchor)
            owner.rect!.anchoredPosition = hud.PlaceOf(anchor.position);
    }

    public void UpdateLifeBarDelimiters()
    {
        foreach (var old in delimiterNode.Children.ToArray())
            old.DestroyNow();
        // Rounds up: 3200 gives (3200 + 999) / 1000 = 4 segments. They share the width equally, so
        // each stands for 800 here, and from 10 segments on they only grow in value.
        var segments = Math.Min(maxSegmentCount, ((int)MaxHp + hpPerSegment - 1) / hpPerSegment);
        // Lines stand only between segments, so it begins at 1: four segments have lines at 0.25,
        // 0.5 and 0.75, and a single one has none.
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
        Move(softMask, ref updateSoftMask, ref softVelocity);
        // Hides the bar of a dead unit only in the frame in which the rear fill arrives, so that
        // the player sees the last loss run out.
        if (wasMoving && !updateSoftMask && unit.GetVisibleHP() <= 0)
            owner.Active = false;
        Move(hardMask, ref updateHardMask, ref hardVelocity);
    }

    /// <summary>
    /// Flag and speed are passed by reference, so that both fills share this code but stop
    /// independently.
    /// </summary>
    void Move(Image mask, ref bool moves, ref float velocity)
    {
        if (!moves)
            return;
        mask.fillAmount = Smooth.Follow(mask.fillAmount, targetAmount, ref velocity, followSeconds);
        // On the way from 1 to 0.4, the fill jumps to the target as soon as it is below 0.5. Flag
        // and speed are cleared together, so that the next move starts from rest.
        if (MathF.Abs(mask.fillAmount - targetAmount) >= close)
            return;
        mask.fillAmount = targetAmount;
        (moves, velocity) = (false, 0);
    }

    protected override void OnAfterAnimation() => FollowUnit();

    public SceneObject Build()
    {
        var size = Size;
        // An ordinary bar is anchored at the lower left, where the places from Hud.PlaceOf are
        // measured from; that of a boss sits in the middle of its parent.
        return new(
            "LifeBar",
            new RectTransform
            {
                anchorMin = isBoss ? new(0.5f) : default,
                anchorMax = isBoss ? new(0.5f) : default,
                sizeDelta = size,
            },
            this,
            isBoss ? new ReservedEdge(126) : null
        )
        {
            Skin.Art("life-frame", RectTransform.Fill()),
            new SceneObject("Soft", RectTransform.Fill(start, 4, 4, 4), softMask),
            new SceneObject("Hard", RectTransform.Fill(start, 4, 4, 4), hardMask),
            delimiterNode,
            new SceneObject("Classes", RectTransform.At(Anchor.MiddleLeft, -26, 0, 46, 46), new HudClassIconList(unit)),
            new SceneObject("Effects", RectTransform.At(Anchor.LowerLeft, -26, -50, size.X, 46), skillIconList),
            unitName == null ? null : new SceneObject("Name", RectTransform.At(Anchor.UpperCenter, 0, 44, size.X + 260, 40), unitName),
        };
    }
}

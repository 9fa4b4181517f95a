/*
 * Draws one place of the team: the hero's figure on a seal, with the boosts of this battle below.
 * Create builds the objects, Init fills them for a hero, and Deactivate hides them so that the
 * place can serve another hero. Deactivate must come before the next Init, because Init shows the
 * boost lines it needs but does not hide older ones. UITeamViewer owns the places and decides
 * which hero gets which.
 */
using System.Globalization;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A boost that a hero has in this battle.
public sealed class EditTeamBoostUnit : Component
{
    readonly Label descriptionBoost = Skin.Print("", 20, wrap: false, smallest: 15);

    /// G7, because a float has seven significant digits.
    public void SetText(string key, BoostData boost)
    {
        // Percentages are stored as fractions: 0.15 becomes 15 and, with ADD, reads "+15%".
        var value = boost.percent ? boost.value * 100 : boost.value;
        // A negative number brings its own minus, so -0.1 as a percentage reads "-10%" in red.
        // Types other than ADD are shown as factors, such as "x1.5".
        var sign =
            value < 0 ? ""
            : boost.valueType == BoostData.ValueType.ADD ? "+"
            : "x";
        // The invariant culture keeps the decimal point the same in every language.
        var number = value.ToString("G7", CultureInfo.InvariantCulture);
        descriptionBoost.text =
            $"{TextProvider.GetText(key)}<color=\"{(value < 0 ? "red" : "green")}\"> {sign}{number}{(boost.percent ? "%" : "")}</color>";
    }

    public static EditTeamBoostUnit Create()
    {
        var line = new EditTeamBoostUnit();
        return new SceneObject("Boost", Skin.Middle(190, 36), new Piece("panel-paper") { raycastTarget = false })
        {
            new SceneObject("Text", RectTransform.Fill(7, 7, 2, 5), line.descriptionBoost),
        }.Add(line);
    }
}

/// A place of the team. A tap removes the hero.
public sealed class EditTeamUnitViewer : Component
{
    public const float Width = 386;
    public const float Height = 500;

    const float sealFadeDuration = 0.7f;

    readonly UnitViewerSimple unitViewer = new() { viewer = UnitViewerImage.Create(RectTransform.At(Anchor.LowerCenter, 0, 24, 314, 350)) };

    /// Below the feet, where two rows have room.
    readonly SceneObject boostContainer = new(
        "Boosts",
        RectTransform.At(Anchor.LowerCenter, 0, -9, Width, 74),
        new GridLayout
        {
            cellSize = new(190, 36),
            spacing = new(6, 2),
            childAlignment = Anchor.LowerCenter,
            centresLastRow = true,
        }
    );
    readonly Piece unitSealSkeleton = new("team-seal") { raycastTarget = false, preserveAspect = true };

    /// <summary>
    /// Grows to the largest number of boosts shown so far. Lines are hidden and used again, not
    /// removed.
    /// </summary>
    readonly List<EditTeamBoostUnit> editTeamBoostUnits = [];
    Tween? sealTween;

    public void Init(
        UnitData unitData,
        PlayableUnitConfig config,
        int layer,
        Action<PlayableUnitConfig>? click,
        Dictionary<string, BoostData>? boosts
    )
    {
        // Makes the seal invisible before the place appears, so the fade below starts from 0.
        FadeSeal(0, 0);
        owner.Active = true;
        unitViewer.Init(unitData, config, 1, unitData.teamViewerScaleModifier * 1.2f, layer, true);
        unitViewer.Viewer!.SetOnClickCallback(click == null ? null : hero => click(hero!));
        FadeSeal(1, sealFadeDuration);
        if (boosts == null)
            return;
        foreach (var (i, (key, boost)) in boosts.Index())
        {
            // The index rises by one, so at most one line is lacking at each step. With two lines
            // and three boosts, only i = 2 creates one.
            if (i == editTeamBoostUnits.Count)
            {
                editTeamBoostUnits.Add(EditTeamBoostUnit.Create());
                boostContainer.Add(editTeamBoostUnits[i].owner);
            }
            editTeamBoostUnits[i].owner.Active = true;
            editTeamBoostUnits[i].SetText(key, boost);
        }
    }

    public void FadeSeal(float alpha, float duration)
    {
        // A fade still running would overwrite the new value.
        sealTween?.Kill();
        void Show(float value) => unitSealSkeleton.color = Color.White.WithAlpha(value);
        // Without a duration the value is set at once. Otherwise the fade starts from the present
        // alpha.
        if (duration <= 0)
            Show(alpha);
        else
            sealTween = new(this, unitSealSkeleton.color.A, alpha, duration, Show);
    }

    public void Deactivate()
    {
        sealTween?.Kill();
        sealTween = null;
        owner.Active = false;
        foreach (var line in editTeamBoostUnits)
            line.owner.Active = false;
        unitViewer.Viewer!.Deactivate();
    }

    /// <summary>
    /// UITeamViewer treats a place as free when this is null, and finds a hero's place by comparing
    /// this object.
    /// </summary>
    public UnitData? GetUnitData() => unitViewer.UnitData;

    /// <summary>
    /// The layer given to Init. It has to be handed back when the hero leaves.
    /// </summary>
    public int GetLayer() => unitViewer.Layer;

    public static EditTeamUnitViewer Create()
    {
        var place = new EditTeamUnitViewer();
        return new SceneObject("Place", Skin.Middle(Width, Height))
        {
            new SceneObject("Seal", RectTransform.At(Anchor.LowerCenter, 0, 0, 340, 128), place.unitSealSkeleton),
            place.unitViewer.viewer!.owner,
            place.boostContainer,
        }.Add(place);
    }
}

/*
 * Plays one fixed battle by pressing buttons and units like a player and turns what is on the
 * screen into lines of text. Watch makes the presses for a scene and then runs frames until the
 * next order is awaited. Frame advances the world and on each sixth frame asks See for a
 * dictionary from names to looks, then films the differences from the one before. The robot passes
 * its own time through Frame too, so the presses are part of the film. bench must be set before
 * the first frame, as See reads it.
 */
using System.Globalization;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Xunit;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

/// Films a battle: each tenth of a second it writes down what has changed for a player who watches the units, their effects, the camera and
/// the interface, and compares that with film.txt. After an intended change delete that file and run the test, which writes it anew; then
/// read what has changed.
public sealed class BattleFilmTests : Field
{
    /// In frames.
    const int tenth = 6;

    /// <summary>
    /// Leads from the output folder back to the sources, so that a film written anew lands beside
    /// this class.
    /// </summary>
    static readonly string file = Path.GetFullPath("../../../Battle/Units/film.txt", AppContext.BaseDirectory);

    readonly List<string> film = [];
    readonly Robot robot;
    Dictionary<string, string> seen = [];
    Bench bench = null!;
    int frames;

    public BattleFilmTests() => robot = new() { Pass = Frame };

    Hud Hud => bench.runner.HumanController!.Hud;

    [Fact]
    public void A_battle_looks_as_in_its_film()
    {
        Publish(["strong"]);
        root.Add(new InputManager());
        var strength = Effect(SkillEffectType.AttackModifier, 0.5f, 2, SkillEffectTarget.AllAllyTeam, "aura");
        strength.iconRef = new("strong");
        var cheer = Skill([strength]);
        (cheer.coolDown, cheer.targetSide) = (2, UnitActionTargetSide.Self);
        var archer = Fighter(
            Skill([Effect(SkillEffectType.Damage, 300)], false, "arrow"),
            cheer,
            Skill([Effect(SkillEffectType.Damage, 450, target: SkillEffectTarget.AllEnnemyTeam)], false, "slash")
        );
        var knight = Fighter(
            Skill([Effect(SkillEffectType.Damage, 200, look: "slash"), Effect(SkillEffectType.Stun, 1, 1, look: "mark")], melee: true)
        );
        knight.segments!.healthSegments = [.. Enumerable.Repeat((400, 400), 10)];
        var giant = Fighter(Skill([Effect(SkillEffectType.Damage, 450)], melee: true));
        bench = Load(
            [archer, knight],
            [giant, Fighter(Skill([Effect(SkillEffectType.Heal, 50, target: SkillEffectTarget.AllEnnemyTeam)]))]
        );

        // Loading takes longer on a busy machine.
        Bench.Until(() => bench.Units.Any() && bench.Units.All(u => u.currentUnitVisual != null));
        // Loading above ran through Bench.Until and not through Frame, so the film's clock starts
        // here at 0 however long it took.
        Watch("The battle opens", null);
        Watch("The archer makes both stronger", Hud.actionBButton, bench.Hero());
        Watch("The knight strikes and stuns the giant", Hud.actionAButton, bench.Foe());
        Watch("The archer shoots at the other one", Hud.actionAButton, bench.Foe(1));
        Watch("The player wants it faster, the knight strikes the other one, and the giant fells him", Hud.speedButton, bench.Foe(1));
        bench.runner.AddCustomSkillEnergy(100, null);
        Watch("The archer's ultimate meets both", Hud.ultimateButton, bench.Foe());
        Watch("The player leaves the rest to the archer", Hud.autoButton);
        Compare();
    }

    /// Begins with a press on a button and perhaps on a unit, and ends when the next order is awaited.
    void Watch(string title, Component? button, Unit? at = null)
    {
        film.AddRange(["", title]);
        if (button != null)
            robot.Press(button.owner);
        if (at != null)
            robot.Press(PlaceOf(at));
        var last = frames + 900;
        // Runs for at least 30 frames, because right after the press the old order may still count
        // as awaited, and for at most 900, which also ends a scene in which no order is awaited
        // any more, as can happen in auto mode.
        for (var begun = frames + 5 * tenth; frames < last && (frames < begun || !bench.WaitsForOrder); )
            Frame(Bench.Step);
        // The buttons appear.
        robot.Wait(0.5f);
    }

    void Frame(float seconds)
    {
        World.Frame(seconds);
        if (++frames % tenth != 0)
            return;
        var now = See();
        // Written with a point in any culture and padded to five characters, so that the times
        // line up: frame 90 gives "  1.5".
        var time = (frames * Bench.Step).ToString("0.0", CultureInfo.InvariantCulture).PadLeft(5);
        // A name that wasn't there before yields null here and is therefore written as well.
        film.AddRange(now.Where(n => seen.GetValueOrDefault(n.Key) != n.Value).Select(n => $"{time}  {n.Key}: {n.Value}"));
        if (seen.Keys.Except(now.Keys).ToList() is { Count: > 0 } gone)
            film.Add($"{time}  gone: {string.Join(", ", gone)}");
        seen = now;
    }

    Dictionary<string, string> See()
    {
        Dictionary<string, string> now = [];
        foreach (var unit in bench.Units)
        {
            now[Name(unit)] = Look(unit);
            if (Hud.LifeBars.TryGetValue(unit, out var bar) && bar.IsAlive())
                See(bar.owner, Name(unit) + "'s bar", now);
        }
        foreach (var fx in World.All<SkillFx>())
            now[$"effect {fx.owner.name}"] = fx is SkillEffectFx { IsVisible: false } ? "hidden" : "seen";
        foreach (var part in Hud.owner.Children)
            See(part, part.name, now);
        now["camera"] = $"{bench.runner.HumanController!.GetPlayerCamera().Camera.size:0.0}";
        now["speed"] = $"{Clock.Scale:0.0}";
        return now;
    }

    static string Name(Unit unit) => $"{(unit.TeamSide == 0 ? "Hero" : "Foe")} {unit.SlotSelecter.owner.name[5]}";

    static string Look(Unit unit)
    {
        var visual = unit.currentUnitVisual!;
        List<string> looks = [$"{unit.CurrentState}"];
        // The position is told only at rest; otherwise a running unit would add a line at each
        // look.
        if (unit.IsIdle())
            looks.Add($"at {unit.owner.position.X:0.0} {unit.owner.position.Y:0.0}");
        if (visual.unitGraphObject.localScale.X < 0)
            looks.Add("turned");
        if (!visual.unitGraphObject.Active)
            looks.Add("hidden");
        if (visual.selection?.Active == true)
            looks.Add("chosen");
        if (unit.owner.Depth < -5)
            looks.Add("in front");
        return string.Join(", ", looks);
    }

    /// Adds what is visible of a part of the interface.
    void See(SceneObject part, string name, Dictionary<string, string> into)
    {
        // Leaves out the part with all below it. Life bars are skipped when met inside the Hud,
        // because the other See already adds each under its unit's name, which ends with bar.
        if (!part.Active || part.Get<CanvasGroup>() is { alpha: < 0.01f } || part.Get<HudLifeBar>() != null && !name.EndsWith("bar"))
            return;
        List<string> looks = [];
        if (part.Get<Piece>() is { Enabled: true, color.A: > 0 } piece)
            looks.Add(piece.fill == default ? piece.Name : $"{piece.Name} {piece.fillAmount * 100:0} %");
        if (part.Get<Label>() is { Enabled: true, text.Length: > 0 } label)
            looks.Add(label.text);
        if (part.Get<Control>() is { IsInteractable: false })
            looks.Add("off");
        // A part without looks gets no entry, but its children are still visited.
        if (looks.Count > 0)
            into[name] = string.Join(", ", looks);
        // Siblings of the same name get numbers from the second on, since equal keys would
        // overwrite each other: Pip, Pip 2, Pip 3. A nameless child adds no slash.
        foreach (var same in part.Children.GroupBy(c => c.name))
        foreach (var (i, child) in same.Index())
            See(child, $"{name}{(same.Key.Length > 0 ? "/" : "")}{same.Key}{(i > 0 ? $" {i + 1}" : "")}", into);
    }

    /// <summary>
    /// The first line is the empty one that Watch puts before each title.
    /// </summary>
    void Compare() => Core.Book.Compare(file, "The battles differ", [.. film.Skip(1)]);
}

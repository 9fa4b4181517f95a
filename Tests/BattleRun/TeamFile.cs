/*
 * Parses a line-based description of a battle into teams, blessings, AIs, rules and choices. Parse
 * cuts each line into Words and hands it to Take, whose first word decides which method reads the
 * rest. The fields unit and skill remember the latest ones, and later lines attach skills, AIs and
 * effects to them, so the order of lines carries meaning. Names must be defined before they are
 * used. A word that nobody takes is an error, and format errors are reported with the number of
 * their line.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using BattleLib;

namespace Tarnwick.Battles;

/// Reads two teams, their skills and optionally the choices of a battle from a text file. `examples/` shows the whole format.
public sealed class TeamFile
{
    /// <summary>
    /// A null entry comes from a unit line with the name "-" and keeps the place empty.
    /// </summary>
    public readonly List<UnitConfig?> left = [];
    public readonly List<UnitConfig?> right = [];
    public readonly List<Blessing> leftBlessings = [];
    public readonly List<Blessing> rightBlessings = [];
    /// <summary>
    /// Holds only units that have AI lines of their own. Effect falls back to the default AI for a
    /// linked unit that is missing here.
    /// </summary>
    public readonly Dictionary<UnitConfig, UnitAI> ais = [];
    /// <summary>
    /// Kept in the order of the play lines. Unit and target are plain names that are not checked
    /// against the teams here.
    /// </summary>
    public readonly List<(string Unit, SkillType Skill, string Target)> choices = [];
    public readonly BattleConfig rules = new();
    public int token = 1;
    public float gauge = 10;

    /// <summary>
    /// Defining a name again replaces the entry for later lines, while effects that were linked
    /// before keep the earlier object.
    /// </summary>
    readonly Dictionary<string, Skill> namedSkills = [];
    readonly Dictionary<string, UnitConfig> namedUnits = [];
    /// <summary>
    /// The unit that skill and AI lines belong to. It is null before the first unit and after "-",
    /// and such lines then throw.
    /// </summary>
    UnitConfig? unit;
    /// <summary>
    /// The skill that effect lines are added to, whether it sits in a slot or only has a name. A
    /// new unit line does not reset it.
    /// </summary>
    Skill? skill;
    /// <summary>
    /// Counts from 1 and includes blank lines, so that messages match the file. NewSkill also
    /// passes it to the skill as its number, which differs between skills because a line makes at
    /// most one.
    /// </summary>
    int line;

    static string Examples => Path.Combine(AppContext.BaseDirectory, "examples");

    /// <summary>
    /// Sorted because the file system promises no order.
    /// </summary>
    public static IEnumerable<string?> ExampleNames => Directory.GetFiles(Examples).Select(Path.GetFileNameWithoutExtension).Order();

    /// Reads a file, or the example of that name.
    public static TeamFile Read(string path) =>
        Parse(File.ReadAllLines(File.Exists(path) ? path : Path.Combine(Examples, path + ".txt")), path);

    public static TeamFile Parse(IEnumerable<string> lines, string name = "text")
    {
        var file = new TeamFile();
        foreach (var text in lines)
        {
            file.line++;
            // Everything after the first # is dropped, also when the # stands between quotation
            // marks.
            var words = new Words(text.Split('#')[0]);
            if (words.IsEmpty)
                continue;
            try
            {
                file.Take(words);
                // The reading methods take what they know; a leftover word would otherwise be
                // ignored without notice, as in "token 5 6", where the 6 is reported.
                if (!words.IsEmpty)
                    throw new FormatException($"\"{words.Next()}\" means nothing here");
            }
            catch (Exception error) when (error is FormatException or ArgumentException or InvalidOperationException)
            {
                throw new FormatException($"{name}, line {file.line}: {error.Message}");
            }
        }
        // Has to wait for the last line: Place finds passive slots by their index, and sorting
        // earlier could move a skill away from its slot.
        foreach (var config in file.left.Concat(file.right).Concat(file.namedUnits.Values))
            config?.SortPassiveSkills();
        return file;
    }

    /// <summary>
    /// Tries the fixed words first, then the skill slots, then the effect types. A new fixed word
    /// must therefore not share its name with a slot or an effect type.
    /// </summary>
    void Take(Words words)
    {
        var first = words.Next();
        switch (first)
        {
            case "token":
                token = (int)words.Number();
                break;
            case "gauge":
                gauge = words.Number();
                break;
            // Tuple items are evaluated from left to right, so the first number is for the player
            // and the second for the opponents.
            case "death-energy":
                (rules.ultimateEnergyOnDeathForPlayer, rules.ultimateEnergyOnDeathForOpponents) = (words.Number(), words.Number());
                break;
            case "elements":
                // Adds one row to the grid, so a grid of three rows takes three lines, from top to
                // bottom.
                rules.elementalModifierGrid = [.. rules.elementalModifierGrid ?? [], [.. words.Numbers()]];
                break;
            case "left" or "right" or "unit":
                TakeUnit(first, words);
                break;
            case "skill":
                // A named skill sits in no slot and needs no unit. It is reached through the word
                // skill in an effect or through a blessing. The name is set as clientRef last and
                // so replaces a title read by NewSkill.
                var title = words.Next();
                skill = namedSkills[title] = NewSkill(SkillType.ActionA, words);
                skill.clientRef = title;
                break;
            case "ai":
                TakeAi(words);
                break;
            // The side is read before the blessing, since the list is evaluated before the
            // argument of Add. Any word other than left means the right side.
            case "blessing":
                (words.Next() == "left" ? leftBlessings : rightBlessings).Add(Blessing(words));
                break;
            case "play":
                choices.Add((words.Next(), words.Value<SkillType>(), words.Next()));
                break;
            default:
                // Counter names both a skill type and an effect type. As the first word of a line
                // it means the effect, so the slot is skipped for it.
                if (first != nameof(SkillType.Counter) && Enum.TryParse<SkillType>(first, out var slot))
                    Place(skill = NewSkill(slot, words), slot);
                else if (Enum.TryParse<SkillEffectType>(first, out var type))
                    (skill ?? throw new FormatException("an effect needs a skill above it")).skillEffectDatas.Add(Effect(type, words));
                else
                    throw new FormatException($"\"{first}\" is no skill slot, no effect type and no setting");
                break;
        }
    }

    /// <summary>
    /// Creates the unit, makes it the current one and then reads its stats. Units in a team are
    /// added in file order; the word unit only stores it by name, for effects that link it.
    /// </summary>
    void TakeUnit(string where, Words words)
    {
        var name = words.Next();
        unit =
            name == "-"
                ? null
                : new()
                {
                    nameReference = name,
                    actionSkills = [null, null],
                    passiveSkills = [null],
                    classMask = 1,
                    raceMask = 1,
                };
        if (where == "unit")
            namedUnits[name] = unit!;
        else
            (where == "left" ? left : right).Add(unit);
        // Nothing is read after "-", so further words on that line reach the check in Parse and
        // are reported.
        while (unit != null && !words.IsEmpty)
            switch (words.Next())
            {
                case "hp":
                    // Sets both values, so the unit starts with full hit points.
                    unit.baseStats.hp = unit.baseStats.startingHp = words.Number();
                    break;
                case "attack":
                    unit.baseStats.attack = words.Number();
                    break;
                case "class":
                    unit.classMask = (uint)words.Number();
                    break;
                case "race":
                    unit.raceMask = (uint)words.Number();
                    break;
                case var word:
                    throw new FormatException($"a unit has no \"{word}\"");
            }
    }

    /// <summary>
    /// Reads the settings that slots and named skills have in common. The skill starts without
    /// effects; the effect lines below fill it.
    /// </summary>
    Skill NewSkill(SkillType slot, Words words)
    {
        var made = new Skill(line, []) { skillType = slot, targetSide = UnitActionTargetSide.ActionDefault };
        // Only a quoted word right after the slot or name counts as the title, so it has to come
        // before the settings.
        made.clientRef = words.Title();
        while (!words.IsEmpty)
            switch (words.Next())
            {
                case "energy":
                    made.ultimateSkillEnergyGain = words.Number();
                    break;
                case "cooldown":
                    made.cooldown = (int)words.Number();
                    break;
                case "side":
                    made.targetSide = words.Value<UnitActionTargetSide>();
                    break;
                // Anything else must be a skill flag. Several flags on a line are combined.
                case var word:
                    made.flags |= Words.Value<SkillInfoFlags>(word);
                    break;
            }
        return made;
    }

    /// <summary>
    /// Puts the skill in its slot and replaces one that was there. The ultimate has no list, which
    /// the null in the table marks.
    /// </summary>
    void Place(Skill made, SkillType slot)
    {
        var owner = unit ?? throw new FormatException("a skill needs a unit above it");
        var (list, index) = slot switch
        {
            SkillType.ActionA => (owner.actionSkills, 0),
            SkillType.ActionB => (owner.actionSkills, 1),
            SkillType.ActionC => (owner.actionSkills, 2),
            SkillType.ActionD => (owner.actionSkills, 3),
            SkillType.ActionE => (owner.actionSkills, 4),
            SkillType.Passive1 => (owner.passiveSkills, 0),
            SkillType.Passive2 => (owner.passiveSkills, 1),
            SkillType.PassiveFamily => (owner.passiveSkills, 2),
            SkillType.Ultimate => (null, 0),
            _ => throw new FormatException($"{slot} is no slot of a unit"),
        };
        if (list == null)
            owner.ultimateSkill = made;
        else
        {
            // Fills the gap with empty slots. ActionD has index 3: a list of two grows to four
            // entries, and the last one is then replaced by the skill.
            while (list.Count <= index)
                list.Add(null);
            list[index] = made;
        }
    }

    /// <summary>
    /// The target must follow the type directly; the other settings may come in any order. Without
    /// further words the category is Other and dynamic values refer to the attack.
    /// </summary>
    SkillEffectData Effect(SkillEffectType type, Words words)
    {
        var effect = new SkillEffectData(SkillEffectCategory.Other, words.Value<SkillEffectTarget>(), type, dynamicStat: Stats.Attack);
        while (!words.IsEmpty)
            switch (words.Next())
            {
                case "hard":
                    effect.hardValue = words.Number();
                    break;
                case "dynamic":
                    effect.dynamicValue = words.Number();
                    break;
                case "of":
                    effect.dynamicStat = words.Value<Stats>();
                    break;
                case "from":
                    effect.dynamicSource = words.Value<Source>();
                    break;
                case "second":
                    effect.secondaryValue = words.Number();
                    break;
                case "turns":
                    effect.duration = (int)words.Number();
                    break;
                case "chance":
                    effect.probabilty = (int)words.Number();
                    break;
                case "once":
                    effect.canBeUseOnlyOneTime = true;
                    break;
                case "yes":
                    effect.boolValue = true;
                    break;
                case "skill":
                    effect.linkedSkill = Named(namedSkills, words.Next());
                    break;
                case "unit":
                    effect.linkedUnitConfig = Named(namedUnits, words.Next());
                    break;
                case "start":
                    (effect.startConditions ??= []).Add(Condition(words));
                    break;
                case "when":
                    (effect.triggerConditions ??= []).Add(Condition(words));
                    break;
                // Categories are tried before flags, so a name that both enums had would be read
                // as a category. The last category on a line wins.
                case var word when Enum.TryParse<SkillEffectCategory>(word, out var category):
                    effect.category = category;
                    break;
                case var word:
                    effect.flags |= Words.Value<SkillEffectFlags>(word);
                    break;
            }
        // Done after the loop, when the linked unit is known. The AI is looked up now, so the
        // first AI line of that unit must stand above this effect; otherwise it gets the default
        // AI.
        if (effect.linkedUnitConfig != null)
            effect.linkedUnitAI = ais.GetValueOrDefault(effect.linkedUnitConfig) ?? Match.DefaultAi();
        return effect;
    }

    /// <summary>
    /// Lines are read once from top to bottom, so a name that is defined further down is not known
    /// yet.
    /// </summary>
    static T Named<T>(Dictionary<string, T> all, string name) =>
        all.TryGetValue(name, out var found) ? found : throw new FormatException($"\"{name}\" must be defined further up");

    /// <summary>
    /// The initialisers run in the order written, which makes the number follow the type in the
    /// text.
    /// </summary>
    static SkillEffectCondition Condition(Words words) =>
        new() { conditionType = words.Value<SkillEffectConditionType>(), conditionValue = (int)words.Number() };

    /// <summary>
    /// Marks the effects that the named skill has at this point, so its effect lines must come
    /// first. The skill is not copied here: effects that link the same name see the marks too.
    /// </summary>
    Blessing Blessing(Words words)
    {
        var granted = Named(namedSkills, words.Next());
        foreach (var effect in granted.skillEffectDatas)
            effect.isBlessing = true;
        var (name, count) = ("", 0);
        while (!words.IsEmpty)
            switch (words.Next())
            {
                case "for":
                    name = words.Next();
                    break;
                case "battles":
                    count = (int)words.Number();
                    break;
                case var word:
                    throw new FormatException($"a blessing has no \"{word}\"");
            }
        return new(granted, 0, name, count);
    }

    /// <summary>
    /// The action type and the selector are required and come first. The action joins its unit only
    /// after the whole line has been read.
    /// </summary>
    void TakeAi(Words words)
    {
        var action = new UnitAIAction();
        action.actionType = words.Value<UnitAIActionType>();
        action.SetTargetSelector(Make<UnitAITargetSelector>("UnitAITargetSelector", words.Next()));
        while (!words.IsEmpty)
            switch (words.Next())
            {
                case "times":
                    action.launchLimitations = (int)words.Number();
                    break;
                case "per-turn":
                    action.perTurnLimitations = (int)words.Number();
                    break;
                case "when":
                    var condition = Make<UnitAICondition>("UnitAICondition", words.Next());
                    // The number is optional; without one, Init is not called and the condition
                    // keeps the state from its constructor.
                    if (words.IsNumberNext)
                        condition.Init((int)words.Number());
                    action.AddCondition(condition);
                    break;
                case var word:
                    throw new FormatException($"an AI has no \"{word}\"");
            }
        var owner = unit ?? throw new FormatException("an AI needs a unit above it");
        // The first AI line of a unit creates its AI, and further lines add actions in file order.
        if (!ais.TryGetValue(owner, out var ai))
            ais[owner] = ai = new();
        ai.AddAction(action);
    }

    /// <summary>
    /// The text holds only the end of the class name: LowestCurrentHp becomes
    /// UnitAITargetSelectorLowestCurrentHp. Upper and lower case must match, and unknown or
    /// abstract classes are refused.
    /// </summary>
    static T Make<T>(string prefix, string name) =>
        typeof(T).Assembly.GetType($"BattleLib.{prefix}{name}") is { IsAbstract: false } type
            ? (T)Activator.CreateInstance(type)!
            : throw new FormatException($"there is no {prefix}{name}");

    /// Reads the words of a line from left to right. Words in quotation marks are one word.
    sealed class Words(string line)
    {
        /// <summary>
        /// Matches either a quoted text or a run without spaces, commas and quotation marks, so a
        /// comma separates words just as a space does. The quotation marks stay in the queue
        /// because Title needs them: ActionA "Second blow", energy 1 gives four words.
        /// </summary>
        readonly Queue<string> rest = new(Regex.Matches(line, "\"[^\"]*\"|[^\\s,\"]+").Select(match => match.Value));

        public bool IsEmpty => rest.Count == 0;
        /// <summary>
        /// Uses the invariant culture so that 0.5 means the same on a machine whose language writes
        /// a decimal comma. A quoted number does not count as a number.
        /// </summary>
        public bool IsNumberNext =>
            rest.TryPeek(out var word) && float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out _);

        /// <summary>
        /// Leaves the queue untouched when the next word is not quoted, so that it can still be
        /// read as a setting.
        /// </summary>
        public string? Title() => rest.TryPeek(out var word) && word[0] == '"' ? Next() : null;

        /// <summary>
        /// Takes the word off the queue and removes its quotation marks, so from here on quoted and
        /// plain words look the same.
        /// </summary>
        public string Next() => rest.TryDequeue(out var word) ? word.Trim('"') : throw new FormatException("the line ends too early");

        public float Number() =>
            IsNumberNext
                ? float.Parse(rest.Dequeue(), CultureInfo.InvariantCulture)
                : throw new FormatException($"a number was expected, not \"{(IsEmpty ? "the end" : rest.Peek())}\"");

        public T Value<T>()
            where T : struct, Enum => Value<T>(Next());

        /// <summary>
        /// Names must match in upper and lower case. Enum.TryParse also accepts the number of a
        /// value.
        /// </summary>
        public static T Value<T>(string word)
            where T : struct, Enum =>
            Enum.TryParse<T>(word, out var value) ? value : throw new FormatException($"\"{word}\" is no {typeof(T).Name}");

        /// <summary>
        /// Runs to the end of the line as it is enumerated, so it must be the last thing read
        /// there; a word that is no number throws.
        /// </summary>
        public IEnumerable<float> Numbers()
        {
            while (!IsEmpty)
                yield return Number();
        }
    }
}

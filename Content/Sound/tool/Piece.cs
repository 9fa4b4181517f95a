/*
 * Reads a piece from its text: a title and settings, a table of players, then systems of bars.
 * ReadSystem repeats short rows, Divide turns bars into timed events, and Read passes these to the
 * chords, the curves or the notes of a player. Beats holds the length read so far and is where the
 * next system begins. Notes that follow the chord get their pitch while they are read, so the row
 * of chords must stand above the players in its system.
 */
using System.Text.RegularExpressions;

/// A player of the band: an instrument, its place in the mix, and its notes.
sealed record Part(string Name, Instrument Plays, string Stem, double Level, double Side, double Hall, int Around)
{
    /// <summary>
    /// Parts serve as keys of a dictionary. A list is compared by identity, so a part remains the
    /// same key while notes are added.
    /// </summary>
    public readonly List<Note> Notes = [];
}

/// Times are in beats. `Written` notes have their own pitch; the others follow the chord.
readonly record struct Note(double Start, double Length, int Pitch, string Marks, bool Written)
{
    public double End => Start + Length;

    public bool Has(char mark) => Marks.Contains(mark);
}

/// <summary>
/// Bass and Tones are pitch classes from 0 to 11 with the root first: C/E has bass 4 and tones 0,
/// 4, 7.
/// </summary>
readonly record struct Chord(double Start, string Name, int Bass, int[] Tones);

/// A piece of music, read from its text. README.md explains the notation.
sealed partial class Piece
{
    public readonly string Name,
        Title;
    public readonly List<Part> Parts = [];
    public readonly List<Chord> Chords = [];
    public double Beats { get; private set; }
    public bool Loops { get; }

    readonly double beatsPerBar,
        swing,
        tail,
        level;
    readonly int[] scale;
    readonly Curve loud = new(),
        tempo = new();

    /// <summary>
    /// Base strengths, to which Midi adds accents, marks and chance before it limits the result.
    /// </summary>
    static readonly Dictionary<string, int> Loudness = new()
    {
        ["pp"] = 50,
        ["p"] = 60,
        ["mp"] = 70,
        ["mf"] = 80,
        ["f"] = 92,
        ["ff"] = 106,
    };

    public Piece(string file, Dictionary<string, Instrument> instruments)
    {
        Name = Path.GetFileNameWithoutExtension(file);
        // Comment lines go together with their line break, since an empty line left behind would
        // split a block in two.
        var blocks = Regex.Split(Regex.Replace(File.ReadAllText(file), @"(?m)^#.*\n", "").Trim(), @"\n\s*\n");
        var head = blocks[0].Split('\n');
        Title = head[0];
        // The second line holds pairs of name and value. Beats, tempo, ends and key are required,
        // and a name given twice throws.
        var settings = Regex.Matches(head[1], @"(\w+) +([-\w.#]+)").ToDictionary(m => m.Groups[1].Value, m => m.Groups[2].Value);
        beatsPerBar = double.Parse(settings["beats"]);
        swing = double.Parse(settings.GetValueOrDefault("swing", "50")) / 100;
        // Both curves need a point at 0, because a slide starts from the value before it. A value
        // written at beat 0 replaces this one.
        tempo.Add(0, double.Parse(settings["tempo"]));
        loud.Add(0, Loudness["mf"]);
        // The setting is either "never" or the seconds of sound to keep after the last beat.
        Loops = settings["ends"] == "never";
        tail = Loops ? 0 : double.Parse(settings["ends"]);
        level = double.Parse(settings.GetValueOrDefault("level", Loops ? "-18" : "-15"));
        int key = Pitch(settings["key"].TrimEnd('m').ToLower(), 60) % 12;
        // Minor has the raised seventh: "am" gives 9, 11, 0, 2, 4, 5, 8.
        scale = [.. (settings["key"].EndsWith('m') ? new[] { 0, 2, 3, 5, 7, 8, 11 } : [0, 2, 4, 5, 7, 9, 11]).Select(s => (s + key) % 12)];

        // The first line of the block is skipped as a heading. The seventh column, the pitch
        // around which the player moves, may be missing and is then middle C.
        foreach (var line in blocks[1].Split('\n').Skip(1))
        {
            var w = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            Parts.Add(
                new(
                    w[0],
                    instruments[w[1]],
                    w[2],
                    double.Parse(w[3]),
                    double.Parse(w[4]),
                    double.Parse(w[5]),
                    w.Length > 6 ? Pitch(w[6], 60) : 60
                )
            );
        }
        foreach (var system in blocks.Skip(2))
            ReadSystem(system.Split('\n').Where(l => l.Contains('|')).Select(l => l.Split('|', 2)).ToList());
    }

    /// A system has some bars for the whole band, with a row for each player. A short row is repeated to the end of the system.
    void ReadSystem(List<string[]> rows)
    {
        double start = Beats;
        // The chords set the number of bars that the other rows have to fill.
        int bars = rows.Where(r => r[0].Trim() == "chords").Sum(r => Bars(r[1]).Count);
        if (bars == 0)
            throw new Exception($"{Name}: a system without chords near bar {start / beatsPerBar + 1}");
        foreach (var rowsOfOne in rows.GroupBy(r => r[0].Trim()))
        {
            var row = rowsOfOne.SelectMany(r => Bars(r[1])).ToList();
            // Two bars fit a system of eight and are played four times; three bars do not fit.
            if (bars % row.Count != 0)
                throw new Exception($"{Name}: {rowsOfOne.Key} has {row.Count} bars of {bars} at bar {start / beatsPerBar + 1}");
            // In a bar of four beats 1, 2, 4 or 8 slots are allowed, but not 3 or 6. Parentheses
            // count as one slot, so other divisions can be written inside them.
            if (row.Find(b => Slots(b).Count % beatsPerBar != 0 && beatsPerBar % Slots(b).Count != 0) is { } odd)
                throw new Exception($"{Name}: {rowsOfOne.Key} does not fit the beats at bar {start / beatsPerBar + 1}: {odd}");
            var events = new List<(double Start, double Length, string Text)>();
            for (int bar = 0; bar < bars; bar++)
                Divide(row[bar % row.Count], start + bar * beatsPerBar, beatsPerBar, events);
            Read(rowsOfOne.Key, events);
        }
        Beats = start + bars * beatsPerBar;
    }

    static List<string> Bars(string row)
    {
        var bars = row.TrimEnd().TrimEnd('|').Split('|').Select(b => b.Trim()).ToList();
        // Going from left to right lets several `%` in a row all repeat the same bar.
        for (int i = 1; i < bars.Count; i++)
            if (bars[i] == "%")
                bars[i] = bars[i - 1];
        return bars;
    }

    /// <summary>
    /// The pattern counts open parentheses, so a nested group stays whole: "c (d (e f)) g" has
    /// three slots.
    /// </summary>
    static List<string> Slots(string text) => [.. Regex.Matches(text, @"\((?>[^()]+|(?<d>\()|(?<-d>\)))*\)|[^\s()]+").Select(m => m.Value)];

    /// The notes of a bar share its time equally, and so do those in parentheses. `-` extends the note before.
    static void Divide(string text, double start, double length, List<(double Start, double Length, string Text)> events)
    {
        // Over four beats, "c (d e) - g" gives c one beat, d half a beat, e one and a half from
        // beat 1.5, and g the last beat. The list is shared by the whole row, so `-` also reaches
        // across bar lines, but not into the system before.
        var slots = Slots(text);
        double slot = length / slots.Count;
        for (int i = 0; i < slots.Count; i++)
        {
            double at = start + i * slot;
            if (slots[i][0] == '(')
                Divide(slots[i][1..^1], at, slot, events);
            else if (slots[i] == "-" && events.Count > 0)
                events[^1] = events[^1] with { Length = events[^1].Length + slot };
            else
                events.Add((at, slot, slots[i]));
        }
    }

    void Read(string row, List<(double Start, double Length, string Text)> events)
    {
        // Both `<` and `>` only start a slide; whether it rises or falls depends on the next
        // value.
        if (row == "chords")
            Chords.AddRange(events.Select(e => ReadChord(e.Start, e.Text)));
        else if (row == "tempo")
            foreach (var e in events)
                tempo.Add(e.Start, e.Text is "<" or ">" ? null : double.Parse(e.Text));
        else if (row == "loud")
            foreach (var e in events)
                loud.Add(e.Start, e.Text is "<" or ">" ? null : Loudness[e.Text]);
        else
            ReadNotes(Parts.Find(p => p.Name == row) ?? throw new Exception($"{Name}: no player is called {row}"), events);
    }

    void ReadNotes(Part part, List<(double Start, double Length, string Text)> events)
    {
        // The nearest octave is sought from the last note of the system before, or from the
        // player's place if there is none.
        int last = part.Notes.LastOrDefault(new Note(0, 0, part.Around, "", true)).Pitch;
        // A rest is a dot and adds nothing. Notes joined by `+` start together, and each carries
        // its own marks.
        foreach (var (start, length, text) in events.Where(e => e.Text != "."))
        foreach (var note in text.Split('+'))
        {
            var what = Regex.Match(note, @"^([a-g][#b]?\d?|[RTVxXo]|\d)");
            if (!what.Success)
                throw new Exception($"{Name}: {part.Name} cannot play {note} at bar {start / beatsPerBar + 1}");
            string marks = note[what.Length..];
            // A struck instrument has one sound, so the letter only sets the strength, by means of
            // the marks for loud and soft.
            if (part.Plays.Touch == "hit")
                part.Notes.Add(
                    new(
                        start,
                        length,
                        part.Plays.From,
                        marks
                            + (
                                note[0] == 'X' ? ">"
                                : note[0] == 'o' ? ","
                                : ""
                            ),
                        false
                    )
                );
            else if (note[0] is >= 'a' and <= 'g')
                part.Notes.Add(new(start, length, last = Pitch(what.Value, last), marks, true));
            else
                part.Notes.AddRange(FromChord(part, start, what.Value).Select(pitch => new Note(start, length, pitch, marks, false)));
        }
    }

    /// "a4" is that note, "a" the A nearest to the note before.
    public static int Pitch(string text, int last)
    {
        // The position in the string is the number of semitones above c. The search for a flat
        // skips the first letter, or the note b would count as one.
        int step =
            "c d ef g a b".IndexOf(text[0])
            + (
                text.Contains('#') ? 1
                : text.IndexOf('b', 1) > 0 ? -1
                : 0
            );
        // "a4" is 9 + 12 * 5 = 69. Without a digit the result lies from 6 below to 5 above the
        // last note: after 60, "a" is 57, and "f#", equally far both ways, goes down to 54.
        return char.IsDigit(text[^1]) ? step + 12 * (text[^1] - '0' + 1) : last + ((step - last) % 12 + 18) % 12 - 6;
    }
}

using System.Text.RegularExpressions;

/// The names of chords, and the notes of them that each player uses.
sealed partial class Piece
{
    /// Kinds of chords, in semitones above the root.
    static readonly Dictionary<string, int[]> Kinds = (
        ":0 4 7, m:0 3 7, 7:0 4 7 10, m7:0 3 7 10, M7:0 4 7 11, mM7:0 3 7 11, 6:0 4 7 9, m6:0 3 7 9, add9:0 2 4 7, "
        + "dim:0 3 6, h7:0 3 6 10, o7:0 3 6 9, aug:0 4 8, sus:0 5 7, 7sus:0 5 7 10"
    )
        .Split(", ")
        .Select(kind => kind.Split(':'))
        .ToDictionary(kind => kind[0], kind => kind[1].Split(' ').Select(int.Parse).ToArray());

    static Chord ReadChord(double start, string name)
    {
        var m = Regex.Match(name, @"^([A-G][#b]?)(.*?)(?:/([A-G][#b]?))?$");
        int root = Pitch(m.Groups[1].Value.ToLower(), 60) % 12;
        int bass = m.Groups[3].Success ? Pitch(m.Groups[3].Value.ToLower(), 60) % 12 : root;
        return new(start, name, bass, [.. Kinds[m.Groups[2].Value].Select(t => (t + root) % 12)]);
    }

    public Chord ChordAt(double beat) => Chords.FindLast(c => c.Start <= beat + 1e-6);

    readonly Dictionary<Part, (double Start, int[] Voices)> voicings = [];

    /// R, T, V: root (or written bass), third and fifth near the player's place; 1, 2, 3 …: the voices of the chord from below; x: all of
    /// them.
    IEnumerable<int> FromChord(Part part, double beat, string what)
    {
        var chord = ChordAt(beat);
        int Near(int tone, int place) => place + ((tone - place) % 12 + 18) % 12 - 6;
        if (what == "R")
            return [Near(chord.Bass, part.Around)];
        if (what == "T")
            return [Near(chord.Tones[1], part.Around)];
        if (what == "V")
            return [Near(chord.Tones.First(t => (t - chord.Tones[0] + 12) % 12 is 6 or 7 or 8 or 10), part.Around - 2)];

        // Of all close positions this is the one that is nearest to the chord before and to the player's range, without seconds.
        // Of four notes the fifth is left out, because it matters least.
        int fifth = (chord.Tones[0] + 7) % 12;
        var tones =
            chord.Tones.Length < 4 ? chord.Tones
            : chord.Tones.Contains(fifth) ? [.. chord.Tones.Where(t => t != fifth)]
            : chord.Tones[..3];
        if (!voicings.TryGetValue(part, out var now) || now.Start != chord.Start)
        {
            var before = now.Voices;
            var positions =
                from low in Enumerable.Range(part.Around - 10, 16)
                where tones.Contains(low % 12)
                let voices = tones.Select(t => low + ((t - low) % 12 + 12) % 12).Order().ToArray()
                let home = Math.Abs(voices.Average() - part.Around)
                let way = before == null
                    ? 0
                    : voices.Sum(v => before.Min(b => Math.Abs(b - v))) + before.Sum(b => voices.Min(v => Math.Abs(b - v)))
                let seconds = voices.Zip(voices.Skip(1)).Count(p => p.Second - p.First < 3)
                orderby way + home * 0.8 + seconds * 6
                select voices;
            voicings[part] = now = (chord.Start, positions.First());
        }
        if (what == "x")
            return now.Voices;
        int n = what[0] - '1';
        return [now.Voices[n % now.Voices.Length] + 12 * (n / now.Voices.Length)];
    }
}

/// Checks a piece for wrong notes.
sealed partial class Piece
{
    /// Reports every dissonance that is not marked as intended (`!`).
    public IEnumerable<string> Faults()
    {
        // With four beats to the bar, beat 9 is bar 3 beat 2. The small addition keeps a rounding
        // error from naming the bar before.
        string Where(double beat) => $"{Name} bar {(int)(beat / beatsPerBar + 1e-6) + 1} beat {beat % beatsPerBar + 1:0.##}";
        string Call(int pitch) => "c c# d eb e f f# g g# a bb b".Split(' ')[pitch % 12] + (pitch / 12 - 1);
        // The order by start lets the search for pairs below stop early. Struck parts are left out
        // because their pitch only selects a sound.
        var sounding = Parts
            .Where(p => p.Plays.Touch != "hit")
            .SelectMany(p => p.Notes.Select(n => (Part: p, Note: n)))
            .OrderBy(s => s.Note.Start)
            .ToList();
        foreach (var (part, n) in sounding)
        {
            // This comes before the test for `!`, because a mark cannot give an instrument a note
            // that it lacks.
            if (n.Pitch < part.Plays.From || n.Pitch > part.Plays.To)
                yield return $"{Where(n.Start)}: {part.Name} has no {Call(n.Pitch)}";
            if (n.Has('!'))
                continue;
            var chord = ChordAt(n.Start);
            // Only notes on a whole beat that last at least 0.3 beats must fit the chord; passing
            // notes are free.
            bool strong = n.Start % 1 < 0.01 && n.Length >= 0.3;
            if (strong && !chord.Tones.Contains(n.Pitch % 12) && n.Pitch % 12 != chord.Bass)
                yield return $"{Where(n.Start)}: {part.Name} {Call(n.Pitch)} is not in {chord.Name}";
        }
        for (int i = 0; i < sounding.Count; i++)
        for (int j = i + 1; j < sounding.Count && sounding[j].Note.Start < sounding[i].Note.End; j++)
        {
            var (a, b) = (sounding[i], sounding[j]);
            // The later note is b, so the overlap begins with it. It is measured in seconds,
            // unlike the lengths above.
            double together = Time(Math.Min(a.Note.End, b.Note.End)) - Time(b.Note.Start);
            if (a.Note.Has('!') || b.Note.Has('!') || together < 0.3)
                continue;
            var tones = ChordAt(b.Note.Start).Tones;
            bool inChord = tones.Contains(a.Note.Pitch % 12) && tones.Contains(b.Note.Pitch % 12);
            // Semitones and major sevenths count in any octave, such as 1, 11 or 13 semitones,
            // unless the chord has both notes.
            if (Math.Abs(a.Note.Pitch - b.Note.Pitch) % 12 is 1 or 11 && !inChord)
                yield return $"{Where(b.Note.Start)}: {a.Part.Name} {Call(a.Note.Pitch)} rubs against {b.Part.Name} {Call(b.Note.Pitch)}";
        }
    }
}

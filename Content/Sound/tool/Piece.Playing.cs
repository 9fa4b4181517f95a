/// Turns notes into sound.
sealed partial class Piece
{
    /// Seconds from the beginning to a beat.
    public double Time(double beat)
    {
        // The tempo may slide, so the time is summed in twelfths of a beat, each with the tempo at
        // its middle. The last line adds what remains of the beat.
        const double step = 1 / 12.0;
        double seconds = 0,
            b = 0;
        for (; b + step <= beat; b += step)
            seconds += step * 60 / tempo.At(b + step / 2);
        // Only notes halfway between two beats swing. With a swing of 0.6 beat 2.5 comes a tenth
        // of a beat later, which is 0.05 seconds at tempo 120.
        double off = beat - Math.Floor(beat + 1e-6),
            late = Math.Abs(off - 0.5) < 0.01 ? swing - 0.5 : 0;
        return seconds + (beat - b + late) * 60 / tempo.At(beat);
    }

    /// Time for notes that begin before their beat, in the MIDI file and in the finished sound, which starts in the pause before the first
    /// note.
    const double Lead = 0.25,
        FirstBeat = 0.07;

    /// The part as a MIDI file, with small changes of time and strength at bar lines, phrases and pauses.
    public byte[] Midi(Part part)
    {
        var player = part.Plays;
        var midi = new Midi(player);
        // The seed depends only on the names, so a part gets the same small changes each time. A
        // string's own hash code would differ from run to run.
        var dice = new Random(part.Name.Aggregate(Name.Length, (seed, c) => seed * 31 + c));
        var notes = part.Notes.OrderBy(n => n.Start).ThenBy(n => n.Pitch).ToList();
        // The average throws for a part without notes, which is why Render leaves such parts out.
        double middle = notes.Average(n => n.Pitch),
            drift = 0;
        double Seconds(double beat) => Time(beat) + Lead - player.Early / 1000;

        for (int i = 0; i < notes.Count; i++)
        {
            var n = notes[i];
            // Counts the lower notes of the same chord, thanks to the order by pitch. With `/`
            // each waits 35 ms more than the one below, so the third begins 70 ms late.
            int below = notes.Take(i).Reverse().TakeWhile(o => o.Start == n.Start).Count();
            // The drift wanders but is pulled back to zero. With steps of at most 6 ms it stays
            // within 6 / (1 - 0.7) = 20 ms.
            drift = drift * 0.7 + (dice.NextDouble() + dice.NextDouble() - 1) * 0.006;
            double start = Seconds(n.Start) + drift + below * (n.Has('/') ? 0.035 : 0.003);
            double length = Length(n, start, Seconds(n.End) - start);
            // A note is a struct, so a search without result gives one whose marks are null. If
            // the same pitch comes again, this one must end 12 ms earlier, or its end could cut
            // off the new one.
            if (notes.Skip(i + 1).FirstOrDefault(o => o.Start > n.Start + 0.01 && o.Pitch == n.Pitch) is { Marks: not null } again)
                length = Math.Min(length, Seconds(again.Start) - 0.012 - start);

            double inBar = n.Start % beatsPerBar,
                accent = inBar < 0.01 ? 6
                : inBar % 1 < 0.01 ? 1
                : -5;
            double force =
                loud.At(n.Start)
                + accent
                + (n.Pitch - middle) * 0.35
                + dice.Next(-4, 5)
                + (
                    n.Has('>') ? 18
                    : n.Has(',') ? -20
                    : 0
                );
            int velocity = (int)Math.Clamp(force * player.Even(n.Pitch), 12, 126);

            // Expression and bend act on a whole MIDI channel, so a note is shaped only if no
            // neighbour sounds with it.
            bool alone = (i == 0 || notes[i - 1].End <= n.Start + 0.01) && (i + 1 == notes.Count || notes[i + 1].Start >= n.End - 0.01);
            if (player.Touch == "blown" && alone)
                Breathe(n, start, length);
            // The grace note lies a semitone below and is over 5 ms before the main note.
            if (n.Has('^'))
                midi.Strike(start - 0.055, 0.05, n.Pitch - 1, velocity - 16);
            if (n.Has('~') || n.Has('*'))
                Repeat(n, start, length, velocity);
            else
                midi.Strike(start, length, n.Pitch, velocity);
        }
        return midi.Bytes(Time(Beats) + Lead + 4);

        double Length(Note n, double start, double written)
        {
            if (n.Has('.'))
                return Math.Clamp(written * 0.45, 0.05, 0.16);
            if (player.Touch is "blown")
                return written * 0.94;
            if (player.Touch is "held")
                return written * 0.985;
            // Struck and plucked notes ring on, but an accompaniment is damped when the chord changes.
            var next = Chords.Find(c => c.Start > n.Start + 0.01);
            // If the chord changes one second after the start, an accompaniment rings for 1.12
            // seconds. Without a later chord, Find gives an empty one with a null name, and the
            // note rings for 1.6. The written length is the least in each case.
            return Math.Max(written, n.Written || next.Name == null ? 1.6 : Math.Min(1.6, Time(next.Start) + Lead + 0.12 - start));
        }

        // Each note swells, and long notes get a vibrato after a while. `\` lets the pitch fall at the end.
        void Breathe(Note n, double start, double length)
        {
            // A short note has no time to swell, but it must still reset the bend that the note
            // before may have left.
            if (length < 0.4 && !n.Has('\\'))
            {
                midi.Control(start, 11, 114);
                midi.Bend(start, 0);
                return;
            }
            for (double t = 0; t < length; t += 0.02)
            {
                double x = t / length,
                    fall = n.Has('\\') ? 3 * Math.Pow(Math.Max(0, x - 0.35) / 0.65, 1.5) : 0;
                // Expression rises from 98 to 122 in the first 35 % of the note and then sinks to
                // 94.
                midi.Control(start + t, 11, (int)(x < 0.35 ? 98 + 24 * x / 0.35 : 122 - 28 * (x - 0.35) / 0.65));
                // The vibrato is absent for 0.25 seconds, grows for 0.3 more and swings 5.3 times
                // a second.
                midi.Bend(start + t, player.Sway / 100 * Math.Clamp((t - 0.25) / 0.3, 0, 1) * Math.Sin(2 * Math.PI * 5.3 * t) - fall);
            }
        }

        // A roll on one note or a trill with the next one of the scale.
        void Repeat(Note n, double start, double length, int velocity)
        {
            // In C major the trill on e goes up one semitone to f, and the one on c two semitones
            // to d.
            int above = n.Pitch + (scale.Contains((n.Pitch + 1) % 12) ? 1 : 2),
                strokes = Math.Max(2, (int)(length / (n.Has('*') ? 0.062 : 0.075)));
            for (int s = 0; s < strokes; s++)
            {
                // The velocity already holds the loudness at the start of the note, so only the
                // change since then is added.
                double swell = loud.At(n.Start + n.Length * s / strokes) - loud.At(n.Start);
                midi.Strike(
                    start + length * s / strokes,
                    length / strokes * 0.95,
                    n.Has('~') && s % 2 == 1 ? above : n.Pitch,
                    velocity + (int)swell - (s == 0 ? 0 : 10) + dice.Next(-3, 4)
                );
            }
        }
    }

    /// Renders each player alone, sets the levels, and mixes the stems. All stems have exactly the same length.
    public List<(string Name, Wave Wave)> Render()
    {
        // The negative start drops the first 0.18 seconds of each rendering, which puts beat 0 at
        // 0.07 seconds.
        int length = Wave.Samples(Time(Beats) + tail),
            start = -Wave.Samples(Lead - FirstBeat);
        // Parts are rendered at the same time, so Midi must only read the piece and keep what it
        // changes in locals. The result stays in the order of the parts.
        var played = Parts
            .Where(p => p.Notes.Count > 0)
            .AsParallel()
            .AsOrdered()
            .Select(part =>
            {
                var dry = Wave.FromMidi(Midi(part));
                if (part.Plays.Veil > 0)
                    dry.Veil(part.Plays.Veil);
                // The level is relative to a loudness of -30: a part with level 6 that measures
                // -20 is changed by -4.
                double gain = Wave.Gain(part.Level - 30 - dry.Loudness()),
                    side = part.Side / 100;
                for (int i = 0; i < dry.Length; i++)
                {
                    // Each channel takes a fifth of the other, which narrows the sound. A side of
                    // 50 then halves the left channel, and -50 the right one.
                    double l = dry.Left[i] * gain,
                        r = dry.Right[i] * gain;
                    (dry.Left[i], dry.Right[i]) = (
                        (float)((l * 0.8 + r * 0.2) * (1 - Math.Max(0, side))),
                        (float)((r * 0.8 + l * 0.2) * (1 + Math.Min(0, side)))
                    );
                }
                return (part, dry);
            })
            .ToList();

        var stems = played
            .GroupBy(p => p.part.Stem)
            .ToList()
            .AsParallel()
            .AsOrdered()
            .Select(group =>
            {
                // The parts of a stem share one room, and each sends its percentage of Hall into
                // it. The send keeps the time of the dry sound, so both are added at the same
                // start.
                var send = new Wave(group.Max(p => p.dry.Length));
                var stem = new Wave(length);
                foreach (var (part, dry) in group)
                {
                    stem.Add(dry, 1, start, Loops);
                    send.Add(dry, part.Hall / 100);
                }
                stem.Add(send.Room(1.7, 0.018), 1, start, Loops);
                return (Name: group.Key, Wave: stem);
            })
            .ToList();

        var all = new Wave(length);
        foreach (var (_, stem) in stems)
            all.Add(stem);
        // One gain, measured on the sum, serves for all stems. This keeps their balance, and
        // together they still make up the mix.
        double total = Wave.Gain(level - all.Loudness());
        foreach (var (_, stem) in stems)
            stem.Map(x => (float)(x * total));
        Wave.Limit([.. stems.Select(s => s.Wave)], Loops ? -7 : -2, Loops);
        return [.. stems.Select(s => (s.Name, Loops ? s.Wave : s.Wave.Cut(0, length, 1)))];
    }
}

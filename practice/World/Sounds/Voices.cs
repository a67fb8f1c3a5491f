/*
 * Makes the cries, steps and falls of people and beasts, and enters each in the shared SoundList.
 * Sketches are drawn by formula, list.Add stores them and returns the path, and list.Row ties that
 * path to a figure and a handle. Beasts go through the local Beast, which also decides how many
 * rows a sound gets. Nothing is written to the table here; the caller does that once all rows are
 * in.
 */
namespace ZyrMobile.Practice.Sounds;

/// <summary>Throats, paws and hooves.</summary>
static class Voices
{
    /// <summary>
    /// All of these but Hurt are also handles that WorldSounds.Of puts on motions, so the spelling
    /// has to be the same there or the rows won't match.
    /// </summary>
    const string Moan = "voc_moan", Dying = "voc_death", Falls = "snd_death", Shout = "snd_swing1", Calls = "snd_stand1", Hurt = "snd_ddmg";
    const int Variants = 2;

    public static void Write(SoundList list)
    {
        foreach (var (what, pitch, vowel) in new[] { ("PLAYER", 135f, 1f), ("LADY", 235f, 1.17f) })
            for (var i = 1; i <= Variants; i++)
            {
                var (low, high, name) = (620 * vowel, 1120 * vowel, $@"people\{what.ToLowerInvariant()}");
                // The pitch falls by half of its base during the cry, and the second variant
                // starts a little higher: for 135 Hz the first goes from about 196 to 128, the
                // second from 209 to 142.
                var moan = list.Add($"{name}_moan{i}", new Sketch(330, i).Voice(0, 25, 290, t => pitch * (1.35f + i * 0.1f - 0.5f * t), low, high, 1, 0.12f), 0.6f);
                list.Row(what, Moan, moan, 70, event1: "NORMAL");
                list.Row(what, Moan, moan, 100, event1: "CRITYCAL");
                list.Row(what, Dying, list.Add($"{name}_dying{i}", new Sketch(950, i).Voice(0, 60, 880, t => pitch * (1.6f - 0.85f * t), low, high * 0.9f, 1, 0.16f)), 90);
            }
        list.Row("PLAYER", Falls, list.Add(@"people\falls", Thud(120)), 80);
        // No second file is written: this is the path that Add returned for the row above, so both
        // must change together.
        list.Row("LADY", Falls, @"people\falls.wav", 70);

        for (var i = 1; i <= Variants; i++)
        {
            // A for loop has a single i that changes under a lambda; n is a fresh copy for each
            // round. The sketches call the functions before they return, so they read the value of
            // their own round.
            var n = i;
            Beast("WOLF", $"snap{n}", Shout, new Sketch(420, i).Voice(0, 30, 360, t => 105 + 60 * MathF.Sin(MathF.PI * t) + n * 8, 480, 1250, 1, 0.5f).Noise(170, 2, 30, static _ => 2400, 0.6f, 1.2f), 85);
            Beast("WOLF", $"yelp{n}", Moan, new Sketch(280, i).Voice(0, 12, 250, t => 640 + n * 60 - 330 * t, 900, 1900, 1, 0.08f), 75);
            Beast("WOLF", $"dying{n}", Dying, new Sketch(1100, i).Voice(0, 40, 1000, t => 520 - 330 * t + 20 * MathF.Sin(t * 50), 700, 1500, 1, 0.15f), 90);
            Beast("BOAR", $"grunt{n}", Shout, new Sketch(380, i).Voice(0, 20, 150, static _ => 72, 330, 900, 1, 0.9f).Voice(170, 20, 180, t => 88 + n * 9, 380, 1000, 1, 0.9f), 85);
            Beast("BOAR", $"squeal{n}", Moan, new Sketch(420, i).Voice(0, 25, 380, t => 560 + 320 * MathF.Sin(MathF.PI * t) + n * 40, 1100, 2500, 1, 0.35f), 75);
            Beast("BOAR", $"dying{n}", Dying, new Sketch(1000, i).Voice(0, 30, 920, t => 820 - 600 * t, 900, 2100, 1, 0.45f), 90);
        }
        // The second half of a howl hangs in the air before it sinks. Not every rest ends in one.
        Beast("WOLF", "howl", Calls, new Sketch(2600, 5).Voice(0, 350, 2200, static t => t < 0.25f ? 300 + 880 * t : 520 - 190 * MathF.Pow(t - 0.25f, 1.5f), 520, 1040, 1, 0.02f), 80, rests: 14);
        Beast("BOAR", "snuffle", Calls, new Sketch(900, 5).Noise(0, 90, 130, static _ => 900, 0.5f, 1).Noise(330, 80, 120, static _ => 1050, 0.5f, 0.8f).Voice(560, 20, 220, static _ => 66, 300, 800, 0.8f, 1), 60, rests: 9);
        Beast("HORSE", "neigh", Calls, new Sketch(1500, 5).Voice(0, 90, 1350, static t => 880 - 480 * t + 70 * MathF.Sin(t * 85), 1000, 2300, 1, 0.14f), 80, rests: 12);
        Beast("HORSE", "snort", Moan, new Sketch(520, 5).Noise(0, 40, 440, static t => 700 - 200 * t, 0.9f, 1, 0.35f), 70);

        // The last number makes a step heavier: the tone is longer and stronger against the noise,
        // and the file louder. ToWav scales each sketch by its peak, so loudness comes only from
        // the volume given to Add: 0.325 for the wolf, 0.55 for the horse.
        foreach (var (what, pitch, dull) in new[] { ("WOLF", 210f, 0.25f), ("BOAR", 150f, 0.6f), ("HORSE", 340f, 1f) })
        {
            for (var i = 1; i <= 3; i++)
            {
                var (tone, n) = (pitch, i);
                var step = new Sketch(130, i).Tone(0, 60 + 30 * dull, tone + n * 12, tone * 0.5f, dull).Noise(0, 3, 70, _ => tone * 4 + n * 60, 1.3f, 0.5f, 0.3f);
                var file = list.Add($@"beasts\{what.ToLowerInvariant()}_step{i}", step, 0.25f + 0.3f * dull);
                // Walking and running share a file and differ only in volume.
                list.Row(what, "snd_walk1", file, 45);
                list.Row(what, "snd_run1", file, 75);
            }
            list.Row(what, Falls, list.Add($@"beasts\{what.ToLowerInvariant()}_falls", Thud(90)), 85);
        }

        void Beast(string what, string name, string handle, Sketch sound, int volume, int rests = 0)
        {
            var file = list.Add($@"beasts\{what.ToLowerInvariant()}_{name}", sound, 0.75f);
            // A moan is entered three times with the same file: for a normal hit, for a critical
            // one at full volume, and under Hurt. The rests are passed on only for other handles.
            if (handle != Moan)
            {
                list.Row(what, handle, file, volume, rests: rests);
                return;
            }
            list.Row(what, Moan, file, volume, event1: "NORMAL");
            list.Row(what, Moan, file, 100, event1: "CRITYCAL");
            list.Row(what, Hurt, file, volume);
        }
    }

    /// <summary>A body that falls.</summary>
    static Sketch Thud(float pitch) => new Sketch(420, 3).Tone(0, 180, pitch, pitch * 0.4f, 1).Noise(0, 4, 120, static _ => 350, 1.2f, 1)
        .Tone(150, 140, pitch * 0.9f, pitch * 0.4f, 0.5f).Noise(150, 5, 160, static _ => 500, 1.4f, 0.5f, 0.4f);
}

/*
 * Builds the background sounds of three zones and the table that says which of them play there by
 * day and by night. Write makes the sketches, and its local Save turns each into a WAV under
 * prim\snd\env. One StringBuilder then passes through Zone and Sounds to form effectenvsnd.txt.
 * Rows don't name their parent, so only their order ties sounds to a time and a time to a zone.
 * The table repeats the short names given to Save, so a rename must be made in both places.
 */
using System.Text;

namespace ZyrMobile.Practice.Sounds;

/// <summary>Birds by day, crickets by night, and the music of each part of the land.</summary>
static class Surroundings
{
    // "Day" and "night", as the game's tables write them.
    const string Day = "³·", Night = "¹ã";

    public static void Write(PracticeFolder folder)
    {
        // Round comes last because it cuts off the 2000 ms that it blends into the start, which
        // leaves 7000 of 9000. The pitch functions get t as a part of swell plus fade, not of the
        // sketch: 9000 of 74500 ms brings t only to about 0.12, so it takes a factor like 90 to
        // make the pitch sway at all.
        Save("leaves", new Sketch(9000, 1).Noise(0, 4500, 70_000, static t => 520 + 260 * MathF.Sin(t * 90), 0.7f, 1)
            .Noise(0, 2500, 70_000, static t => 1500 + 500 * MathF.Sin(t * 140 + 1), 0.6f, 0.16f, 0.25f).Round(2000), 0.13f);
        Save("crickets", Crickets(), 0.3f);
        Save("drops", new Sketch(5000, 2).Noise(0, 2000, 50_000, static _ => 180, 0.9f, 0.5f).Round(1000), 0.3f);
        Save("drip", new Sketch(420, 3).Tone(0, 70, 900, 1700, 1).Tone(110, 120, 1100, 2100, 0.4f).Tone(230, 160, 1000, 1900, 0.15f), 0.5f);
        Save("finch", Bird(3, (3200, 4300, 60), (4300, 3500, 70), (3300, 4500, 55), (4500, 3000, 110), (3800, 3700, 160)), 0.4f);
        Save("thrush", Bird(5, (2100, 2700, 130), (2700, 2300, 150), (2900, 2900, 90), (2900, 2900, 90), (2400, 1900, 210)), 0.45f);
        Save("cuckoo", new Sketch(900, 6).Tone(0, 260, 660, 655, 1).Tone(330, 420, 525, 520, 1), 0.35f);
        Save("owl", new Sketch(1900, 7).Voice(0, 90, 260, static _ => 355, 360, 720, 1, 0.01f).Voice(560, 60, 160, static _ => 350, 360, 720, 0.7f, 0.01f)
            .Voice(800, 160, 900, static t => 372 - 30 * t, 360, 720, 1, 0.01f), 0.4f);
        Save("smithy", new Sketch(1500, 8).Tone(0, 420, 1730, 1720, 0.7f).Noise(0, 1, 30, static _ => 2600, 0.6f, 1).Tone(520, 420, 1745, 1730, 0.6f)
            .Noise(520, 1, 30, static _ => 2600, 0.6f, 1).Tone(1000, 460, 1710, 1700, 0.8f).Noise(1000, 1, 30, static _ => 2600, 0.6f, 1), 0.25f);

        folder.WriteLatin("Media", @"resinfo\effectenvsnd.txt", new StringBuilder()
            .Zone("Hollowbrook", Tunes.Village).Sounds(Day, ("leaves", 0, 0), ("finch", 6, 18), ("smithy", 15, 40), ("cuckoo", 25, 70)).Sounds(Night, ("crickets", 0, 0), ("owl", 20, 60))
            .Zone("Vale", Tunes.Vale).Sounds(Day, ("leaves", 0, 0), ("finch", 5, 15), ("thrush", 6, 20), ("cuckoo", 20, 60)).Sounds(Night, ("crickets", 0, 0), ("leaves", 0, 0), ("owl", 12, 40))
            .Zone("Cellar", Tunes.Cellar).Sounds(Day, ("drops", 0, 0), ("drip", 3, 9)).Sounds(Night, ("drops", 0, 0), ("drip", 3, 9)).ToString());

        void Save(string name, Sketch sound, float volume) => folder.Write("Data", $@"prim\snd\env\{name}.wav", sound.ToWav(volume));
    }

    static StringBuilder Zone(this StringBuilder table, string name, string music) => table.Append($"<1>\t{name}\r\n\t\"{music}\"\r\n");

    static StringBuilder Sounds(this StringBuilder table, string time, params ReadOnlySpan<(string File, int Min, int Max)> sounds)
    {
        table.Append($"<2>\t{time}\r\n");
        foreach (var (file, min, max) in sounds)
            table.Append($"<3>\t\"{file}.wav\"\t{min} ~ {max}\r\n");
        return table;
    }

    /// <summary>Each part glides from one pitch to another.</summary>
    static Sketch Bird(int seed, params ReadOnlySpan<(float From, float To, int Ms)> parts)
    {
        var sound = new Sketch(1200, seed);
        var at = 0f;
        foreach (var (from, to, ms) in parts)
        {
            // The tone outlasts its part, so its tail runs on under the next one: a part of 60 ms
            // sounds for 96, and the next begins at 85.
            sound.Tone(at, ms * 1.6f, from, to, 0.8f);
            at += ms + 25;
        }
        return sound;
    }

    /// <summary>Three that sing at their own pace.</summary>
    static Sketch Crickets()
    {
        var sound = new Sketch(6000, 4);
        // The pauses 600, 750 and 1000 all divide the 6000 ms of the sketch, so the three rhythms
        // come out even when it repeats, without a call to Round.
        foreach (var (pitch, pause, loud) in new[] { (4300f, 600, 0.8f), (4750f, 750, 0.45f), (3900f, 1000, 0.3f) })
            for (var at = 20; at < 5900; at += pause)
                for (var wing = 0; wing < 4; wing++)
                    sound.Tone(at + wing * 38, 45, pitch, pitch * 0.99f, loud);
        return sound;
    }
}

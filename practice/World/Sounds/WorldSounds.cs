using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Sounds;

/// <summary>What people sound like who walk and fight: the files, the table that names them, and when motions call for them.</summary>
public static class WorldSounds
{
    const string Folder = @"prim\snd\", People = @"people\";
    const string Walk = "snd_walk1", Run = "snd_run1", Swing = "snd_swing1", Dealt = "snd_dmg", Critical = "snd_cridmg";
    const int Variants = 3;
    // A blade is heard before it meets anything.
    const uint SwingBeforeHitMs = 110;

    /// <summary>Kinds of ground by their numbers in the game, with pitch, width and grains of what crunches underfoot.</summary>
    static readonly (int Number, string Word, float Pitch, float Width, float Grains, float Crunch)[] Grounds =
    [
        (0, "DIRT", 900, 1.4f, 0.5f, 0.5f), (1, "SAND", 2100, 1.6f, 0.15f, 0.5f), (3, "STONE", 1700, 0.9f, 0.2f, 0.35f), (5, "WOOD", 420, 0.5f, 0, 0.6f),
        (9, "SNOW", 1300, 0.8f, 0.65f, 0.9f), (10, "GRASS", 2600, 1.8f, 0.3f, 0.4f), (12, "FOREST", 1500, 1.2f, 0.7f, 0.7f),
    ];

    /// <summary>What feet meet on a tile of the land.</summary>
    public static int GroundOf(int tile) => tile switch
    {
        Names.Tiles.Meadow => 10,
        Names.Tiles.Wood => 12,
        Names.Tiles.Sand => 1,
        Names.Tiles.Snow => 9,
        Names.Tiles.Path => 0,
        _ => 3,
    };

    public static void Write(PracticeFolder folder)
    {
        var table = new List<string>();
        foreach (var ground in Grounds)
            for (var i = 1; i <= Variants; i++)
            {
                var step = Step(ground.Pitch, ground.Width, ground.Grains, ground.Crunch, ground.Number * 10 + i);
                var file = Add($"step_{ground.Word.ToLowerInvariant()}{i}.wav", step, 0.5f);
                Row(Walk, "FIELD", ground.Word, file, 45);
                Row(Run, "FIELD", ground.Word, file, 70);
            }
        for (var i = 1; i <= Variants; i++)
        {
            var blade = Add($"swing_blade{i}.wav", Rush(600 + i * 60, 2300 + i * 200, 260, i), 0.7f);
            var staff = Add($"swing_staff{i}.wav", Rush(260, 900 + i * 80, 320, i + 10), 0.7f);
            var fist = Add($"swing_fist{i}.wav", Rush(400, 1100 + i * 90, 170, i + 20), 0.45f);
            foreach (var (weapon, swing) in new[] { ("SWORD", blade), ("BLADE", blade), ("TSWORD", blade), ("STAFF", staff), ("TSTAFF", staff), ("WAND", staff), ("PUNCH", fist) })
                Row(Swing, weapon, "-", swing, 80);

            var cut = Add($"hit_blade{i}.wav", Blow(i).Noise(0, 1, 60, static _ => 3200, 0.5f, 0.5f).Tone(2, 190, 2140 + i * 90, 2120, 0.1f).Tone(2, 140, 3390, 3370, 0.06f), 0.9f);
            var knock = Add($"hit_blunt{i}.wav", Blow(i + 5), 0.9f);
            foreach (var (weapon, hit) in new[] { ("SWORD", cut), ("BLADE", cut), ("TSWORD", cut), ("BOW", cut), ("STAFF", knock), ("TSTAFF", knock), ("WAND", knock), ("PUNCH", knock) })
                Row(Dealt, "NORMAL", weapon, hit, 90);
            Row(Critical, "-", "-", cut, 100);
        }
        folder.WriteLatin("Media", @"resinfo\effectsound.txt", string.Join('\n', table) + "\n");

        string Add(string name, Sketch sound, float volume)
        {
            folder.Write("Data", Folder + People + name, sound.ToWav(volume));
            return name;
        }

        void Row(string handle, string event1, string event2, string file, int volume) =>
            table.Add($"\tPLAYER\t{handle}\t-\t{event1}\t{event2}\t-\t0\t{People}\t{file}\t{volume}");
    }

    /// <summary>Gives a figure's motions their sounds: where a foot comes down, and before a blow lands.</summary>
    public static List<ModSoundSet> Of(BsrResource model)
    {
        var sets = new List<ModSoundSet>();
        foreach (var group in model.AnimationGroups)
            foreach (var motion in group.Entries)
            {
                var set = new ModSoundSet((int)motion.Type, group.Name);
                foreach (var each in motion.Events.OrderBy(static each => each.Time))
                    if (each.Type == Motion.Step)
                        set.Tracks.Add(new(each.Time, motion.Type == Names.Motions.Run ? Run : Walk));
                    else if (each.Type == Motion.Hit)
                        set.Tracks.Add(new(each.Time - Math.Min(each.Time, SwingBeforeHitMs), Swing));
                if (set.Tracks.Count > 0)
                    sets.Add(set);
            }
        return sets;
    }

    /// <summary>The heel, then the sole on the ground.</summary>
    static Sketch Step(float pitch, float width, float grains, float crunch, int seed) => new Sketch(190, seed)
        .Tone(0, 70, 125 + seed % 10 * 6, 60, 0.5f)
        .Noise(0, 2, 50, static _ => 260, 1, 0.8f)
        .Noise(12, 12, 95, t => pitch * (1.1f - 0.3f * t), width, crunch, grains)
        .Noise(70, 10, 90, t => pitch * 0.9f, width, crunch * 0.5f, grains);

    /// <summary>Air that is cut: it rises until the middle of the stroke and sinks.</summary>
    static Sketch Rush(float low, float high, int ms, int seed) => new Sketch(ms + 20, seed)
        .Noise(0, ms * 0.5f, ms * 0.5f, t => low + (high - low) * MathF.Pow(MathF.Sin(MathF.PI * Math.Min(1, t * 1.05f)), 2), 0.28f, 1);

    static Sketch Blow(int seed) => new Sketch(260, seed)
        .Tone(0, 150, 170 + seed * 5, 55, 1)
        .Noise(0, 1, 45, static _ => 700, 1.2f, 1.1f)
        .Noise(8, 4, 110, static _ => 240, 1.2f, 0.9f);
}

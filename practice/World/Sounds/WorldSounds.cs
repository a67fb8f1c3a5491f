/*
 * Brings all sounds of the practice world together and decides when a figure's motions play them.
 * Write runs the groups of sounds side by side; most of them fill one SoundList, whose table is
 * written at the end, while Surroundings and Tunes write straight to the folder. Of works apart
 * from that and reads the events of a model's motions. The two meet only in the handles: Of names
 * one such as snd_walk1, and the rows made here and in Voices tell which file it stands for.
 */
using ZyrMobile.Formats;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Sounds;

/// <summary>What the practice world sounds like: its files, the tables that name them, and when motions call for them.</summary>
public static class WorldSounds
{
    const string Walk = "snd_walk1", Run = "snd_run1", Swing = "snd_swing1", Dealt = "snd_dmg", Critical = "snd_cridmg", Player = "PLAYER";
    const int Variants = 3;
    // A blade is heard before it meets anything.
    const uint SwingBeforeHitMs = 110;

    /// <summary>Kinds of ground by their numbers in the game, with pitch, width and grains of what crunches underfoot.</summary>
    static readonly (int Number, string Word, float Pitch, float Width, float Grains, float Crunch)[] Grounds =
    [
        (0, "DIRT", 900, 1.4f, 0.5f, 0.5f), (1, "SAND", 2100, 1.6f, 0.15f, 0.5f), (3, "STONE", 1700, 0.9f, 0.2f, 0.35f), (5, "WOOD", 420, 0.5f, 0, 0.6f),
        (9, "SNOW", 1300, 0.8f, 0.65f, 0.9f), (10, "GRASS", 2600, 1.8f, 0.3f, 0.4f), (12, "FOREST", 1500, 1.2f, 0.7f, 0.7f),
    ];

    /// <summary>What is heard in motions that have no blow or step, and when it begins.</summary>
    static readonly (uint Motion, uint AtMs, string Handle)[] Cries =
    [
        (Names.Motions.Hurt1, 0, "voc_moan"), (Names.Motions.Hurt2, 0, "voc_moan"), (Names.Motions.Die, 60, "voc_death"), (Names.Motions.Die, 700, "snd_death"),
        (Names.Motions.Stand, 500, "snd_stand1"), (Names.Motions.Pick, 400, "snd_pickup"),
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
        var list = new SoundList(folder);
        // Rows may come from several threads at once because SoundList keeps them in a
        // ConcurrentBag. Invoke returns only when all the actions are done, so the table written
        // after it is complete; it is sorted there, so the order in which the threads finish
        // doesn't show.
        Parallel.Invoke(() => Steps(list), () => Blows(list), () => Voices.Write(list), () => InterfaceSounds.Write(list), () => Surroundings.Write(folder),
            () => Tunes.Write(folder));
        list.WriteTable();
    }

    /// <summary>Gives a figure's motions their sounds: where a foot comes down, before a blow lands, and cries.</summary>
    public static List<ModSoundSet> Of(BsrResource model)
    {
        var sets = new List<ModSoundSet>();
        foreach (var group in model.AnimationGroups)
            foreach (var motion in group.Entries)
            {
                var tracks = new List<ModSoundTrack>();
                foreach (var each in motion.Events)
                    if (each.Type == Motion.Step)
                        tracks.Add(new(each.Time, motion.Type == Names.Motions.Run ? Run : Walk));
                    else if (each.Type == Motion.Hit)
                        tracks.Add(new(each.Time - Math.Min(each.Time, SwingBeforeHitMs), Swing));
                // A motion may match several cries, as Die does at 60 and 700 ms. They are added
                // behind the steps and blows whatever their time, so the tracks have to be sorted
                // below.
                tracks.AddRange(Cries.Where(cry => cry.Motion == motion.Type).Select(static cry => new ModSoundTrack(cry.AtMs, cry.Handle)));
                // A motion without any sound gets no set at all, rather than an empty one.
                if (tracks.Count == 0)
                    continue;
                // The group's name is part of the set because the same kind of motion can occur in
                // several groups, each with its own event times.
                var set = new ModSoundSet((int)motion.Type, group.Name);
                set.Tracks.AddRange(tracks.OrderBy(static track => track.TimeMs));
                sets.Add(set);
            }
        return sets;
    }

    static void Steps(SoundList list)
    {
        foreach (var ground in Grounds)
            for (var i = 1; i <= Variants; i++)
            {
                // The seed gives each ground and variant its own noise, as 12 for the second on
                // dirt... and 12 for none other than sand, whose number is 1. Step also takes seed
                // % 10 for the pitch of the heel; the ground drops out there, so the variants
                // start at 131, 137 and 143 Hz on every ground.
                var step = Step(ground.Pitch, ground.Width, ground.Grains, ground.Crunch, ground.Number * 10 + i);
                var file = list.Add($@"people\step_{ground.Word.ToLowerInvariant()}{i}", step, 0.5f);
                // One file serves both gaits. The ground's word goes into the second event, so it
                // has to be the word by which the table knows that ground.
                list.Row(Player, Walk, file, 45, event1: "FIELD", event2: ground.Word);
                list.Row(Player, Run, file, 70, event1: "FIELD", event2: ground.Word);
            }
    }

    static void Blows(SoundList list)
    {
        for (var i = 1; i <= Variants; i++)
        {
            // Variants differ in pitch as well as seed. The added 10, 20 and 30 below keep the
            // seeds of the four kinds apart, so no two share the same run of noise.
            var blade = list.Add($@"people\swing_blade{i}", Rush(600 + i * 60, 2300 + i * 200, 260, i));
            var staff = list.Add($@"people\swing_staff{i}", Rush(260, 900 + i * 80, 320, i + 10));
            var fist = list.Add($@"people\swing_fist{i}", Rush(400, 1100 + i * 90, 170, i + 20), 0.45f);
            // The string, then the arrow.
            var shot = list.Add($@"people\shot{i}", Rush(1500, 3000, 240, i + 30).Tone(0, 150, 210 + i * 12, 195, 0.5f).Noise(0, 1, 22, static _ => 1400, 0.7f, 0.9f));
            // For a swing the weapon stands in the first event. The hits further down have NORMAL
            // there and the weapon in the second, so the two lists can't be entered in the same
            // way.
            foreach (var (weapon, swing) in new[]
            {
                ("SWORD", blade), ("BLADE", blade), ("TSWORD", blade), ("DUELAXE", blade), ("DAGGER", blade), ("SPEAR", staff), ("TBLADE", staff), ("STAFF", staff),
                ("WAND", staff), ("BOW", shot), ("CROSSBOW", shot), ("PUNCH", fist),
            })
                list.Row(Player, Swing, swing, 80, event1: weapon);

            // Blow returns a new sketch each time, so the ring of metal laid over it here stays
            // out of the blunt hit.
            var cut = list.Add($@"people\hit_blade{i}", Blow(i).Noise(0, 1, 60, static _ => 3200, 0.5f, 0.5f).Tone(2, 190, 2140 + i * 90, 2120, 0.1f).Tone(2, 140, 3390, 3370, 0.06f), 0.9f);
            var knock = list.Add($@"people\hit_blunt{i}", Blow(i + 5), 0.9f);
            foreach (var (weapon, hit) in new[]
            {
                ("SWORD", cut), ("BLADE", cut), ("TSWORD", cut), ("DUELAXE", cut), ("DAGGER", cut), ("SPEAR", cut), ("TBLADE", cut), ("BOW", cut), ("CROSSBOW", cut),
                ("STAFF", knock), ("WAND", knock), ("PUNCH", knock),
            })
                list.Row(Player, Dealt, hit, 90, event1: "NORMAL", event2: weapon);
            // No event is given, so the row holds a dash in those columns and names no weapon:
            // critical hits sound like the blade.
            list.Row(Player, Critical, cut, 100);
            list.Row(Player, "snd_blocking", list.Add($@"people\block{i}", Blow(i + 9).Tone(0, 260, 820 + i * 70, 800, 0.4f).Tone(0, 200, 1960, 1930, 0.2f)), 80, event2: "NORMAL");
        }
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

    /// <summary>
    /// A sinking thump, a short slap and a dull rumble that follows 8 ms later. The seed also sets
    /// the pitch at which the thump starts, 170 plus 5 for each step: the first cut starts at 175
    /// Hz, the first blunt hit at 200, the first block at 220. The layers end well before 260 ms,
    /// which leaves room for the tones that callers add.
    /// </summary>
    static Sketch Blow(int seed) => new Sketch(260, seed)
        .Tone(0, 150, 170 + seed * 5, 55, 1)
        .Noise(0, 1, 45, static _ => 700, 1.2f, 1.1f)
        .Noise(8, 4, 110, static _ => 240, 1.2f, 0.9f);
}

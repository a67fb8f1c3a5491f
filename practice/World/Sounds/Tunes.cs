/*
 * Holds the scores of six pieces of music and delivers their encoded files. The two public methods
 * belong to different moments: Compose renders the scores to WAV files, while Write only copies
 * finished .ogg resources out of the assembly and never touches a score. A changed melody is
 * therefore heard only once its file has been rendered, encoded and embedded again. Each private
 * method builds a Score of its own, with start positions and note lengths counted in the same
 * beats.
 */
using System.Reflection;
using static ZyrMobile.Practice.Sounds.Score;

namespace ZyrMobile.Practice.Sounds;

/// <summary>
/// The music of the practice world. The files that play are encoded from what <see cref="Compose"/> writes:
/// <c>oggenc -q 0</c> for each, into the folder Music beside this file.
/// </summary>
public static class Tunes
{
    public const string Title = "maintheme_cut.ogg", Village = "hollowbrook.ogg", Vale = "vale.ogg", Cellar = "cellar.ogg", War = "fortress_war.ogg", BoarKing = "boar_king.ogg";

    public static void Write(PracticeFolder folder)
    {
        foreach (var name in (ReadOnlySpan<string>)[Title, Village, Vale, Cellar, War, BoarKing])
        {
            // Each name must be embedded under Music/. GetManifestResourceStream gives null for
            // one that isn't, and reading the length then throws, so a missing piece stops the
            // run.
            using var file = Assembly.GetExecutingAssembly().GetManifestResourceStream($"Music/{name}")!;
            var bytes = new byte[file.Length];
            // A plain Read may return fewer bytes than asked for; ReadExactly goes on until the
            // array is full or throws.
            file.ReadExactly(bytes);
            folder.Write("Music", name, bytes);
        }
    }

    public static void Compose(string folder)
    {
        Directory.CreateDirectory(folder);
        // The pieces can be made side by side because each delegate creates its own Score and each
        // name leads to its own file. The extension is swapped since the constants name the
        // encoded files, as in vale.ogg to vale.wav.
        Parallel.ForEach(new (string Name, Func<Score> Make)[]
        {
            (Title, TitleMusic), (Village, VillageMusic), (Vale, ValeMusic), (Cellar, CellarMusic), (War, WarMusic), (BoarKing, KingMusic),
        }, each => File.WriteAllBytes(Path.Combine(folder, Path.ChangeExtension(each.Name, ".wav")), each.Make().ToWav()));
    }

    static Score TitleMusic()
    {
        // 64 is the length of 16 bars of 4 beats; the loop below has to agree with it.
        var score = new Score(76, 64);
        string[] chords = ["D3 A3 D4 F4", "C3 G3 C4 E4", "G2 D3 G3 B3", "D3 A3 D4 F4", "A#2 F3 A#3 D4", "F2 C3 F3 A3", "C3 G3 C4 E4", "A2 E3 A3 C#4"];
        for (var bar = 0; bar < 16; bar++)
        {
            var chord = chords[bar % 8];
            var notes = chord.Split(' ');
            score.Chord(bar * 4, 4, chord, Strings, bar < 4 ? 0.05f : 0.085f);
            // Eight steps of half a beat fill the bar. The numbers pick notes out of the chord and
            // go up to 3, so each chord in the table needs four notes.
            foreach (var (i, note) in new[] { 0, 1, 2, 3, 2, 3, 1, 2 }.Index())
                score.Melody(bar * 4 + i * 0.5f, $"{notes[note]}:0.5", Harp, 0.16f, i % 2 * 0.5f - 0.25f, octave: 1);
            if (bar >= 8)
                score.Melody(bar * 4, "D2:2.5 D2:0.5 D2:1", Drum, 0.2f);
        }
        // Each flute line adds up to 16 beats, so they follow one another at 16, 32 and 48 without
        // a gap, after four bars of harp and strings alone.
        return score
            .Melody(16, "D5:1.5 E5:0.5 F5:2 E5:1 D5:1 C5:2 B4:1.5 C5:0.5 D5:1 B4:1 A4:4", Flute, 0.15f, -0.15f)
            .Melody(32, "A4:1 D5:1 F5:1.5 E5:0.5 G5:2 E5:1 C5:1 D5:1.5 E5:0.5 D5:1 B4:1 D5:4", Flute, 0.17f, -0.15f)
            .Melody(48, "F5:1.5 E5:0.5 D5:2 C5:1.5 D5:0.5 F5:2 E5:1 G5:1 E5:1 C5:1 C#5:2 E5:2", Flute, 0.17f, -0.15f)
            .Melody(48, "A#3:4 A3:4 G3:4 A3:4", Strings, 0.13f, 0.3f, octave: 1);
    }

    static Score VillageMusic()
    {
        var score = new Score(112, 72);
        string[] chords = ["G2 B3 D4", "C3 C4 E4", "G2 B3 D4", "D3 A3 C4", "E3 B3 E4", "C3 C4 E4", "D3 A3 C4", "G2 B3 D4"];
        for (var bar = 0; bar < 24; bar++)
        {
            // Bars have 3 beats here: the first note of the chord falls on beat one, the other two
            // together on beats two and three, so each chord needs exactly these three notes.
            var notes = chords[bar % 8].Split(' ');
            score.Melody(bar * 3, $"{notes[0]}:1", Harp, 0.3f, -0.2f);
            score.Chord(bar * 3 + 1, 1, $"{notes[1]} {notes[2]}", Harp, 0.13f).Chord(bar * 3 + 2, 1, $"{notes[1]} {notes[2]}", Harp, 0.11f);
        }
        // Both halves last 12 beats, dashes included, so a pair covers one round of the eight
        // chords. The space at the end of each keeps the last note apart from the next when they
        // are joined.
        const string first = "D5:1 G5:1 F#5:0.5 G5:0.5 E5:2 C5:1 D5:1 B4:1 G4:1 A4:2 -:1 ", second = "G4:1 B4:1 E5:1 E5:1 D5:1 C5:1 B4:1 A4:1 F#4:1 G4:2 -:1 ";
        return score.Melody(0, first + second, Flute, 0.15f, 0.1f)
            .Melody(24, "B5:1 A5:1 G5:1 G5:1 E5:1 C5:1 D5:1 G5:1 B5:1 A5:2 -:1 " + second, Flute, 0.14f, 0.1f)
            .Melody(48, first + second, Bell, 0.14f, 0.25f, octave: 1)
            .Chord(48, 12, "G3 D4", Strings, 0.05f).Chord(60, 12, "C4 E4", Strings, 0.05f);
    }

    static Score ValeMusic()
    {
        var score = new Score(58, 48);
        string[] chords = ["A2 E3 C4 E4", "F2 C3 A3 C4", "C3 G3 E4", "G2 D3 B3 D4", "A2 E3 C4 E4", "D3 A3 F4"];
        // A chord begins every 4 beats but lasts 4.4, so it overlaps the next and the strings
        // leave no hole.
        for (var i = 0; i < 12; i++)
            score.Chord(i * 4, 4.4f, chords[i % 6], Strings, 0.10f);
        return score.Melody(2, "E5:1 A5:3 -:2 G5:1 E5:3 -:2 D5:0.5 E5:1.5 C5:4 -:2", Harp, 0.26f, -0.3f)
            .Melody(24, "A4:1 C5:1 E5:4 -:1 D5:1 C5:4 -:1 A4:1 G4:1 A4:5", Flute, 0.12f, 0.2f)
            .Melody(9, "C6:5 E6:9 A5:8 G5:7 E6:6", Bell, 0.06f, 0.5f);
    }

    /// <summary>
    /// Chords of 8.5 beats, one every 8, overlap by half a beat. Bell and drum enter at 3 and 6, so
    /// their notes begin away from the chord changes.
    /// </summary>
    static Score CellarMusic() => new Score(50, 32)
        .Chord(0, 8.5f, "D2 A2 D3", Strings, 0.13f).Chord(8, 8.5f, "D2 A#2 D3", Strings, 0.13f)
        .Chord(16, 8.5f, "D2 G2 C3", Strings, 0.13f).Chord(24, 8.5f, "D2 A2 C#3", Strings, 0.13f)
        .Melody(3, "D5:5 A5:6 G#5:5 D5:7 F5:4", Bell, 0.07f, 0.4f).Melody(6, "A1:8 A1:9 D2:8", Drum, 0.3f);

    static Score WarMusic()
    {
        var score = new Score(124, 64);
        string[] roots = ["D3", "D3", "A#2", "C3", "D3", "F3", "G3", "A3"];
        for (var bar = 0; bar < 16; bar++)
        {
            var root = roots[bar % 8];
            score.Melody(bar * 4, "D2:0.75 D2:0.75 A1:0.5 D2:0.5 D2:0.5 A1:1", Drum, 0.34f)
                .Melody(bar * 4, $"{root}:0.5 {root}:0.25 {root}:0.25 {root}:0.5 {root}:0.5 {root}:0.5 {root}:0.25 {root}:0.25 {root}:0.5 {root}:0.5", Strings, 0.17f, -0.25f);
        }
        // The call lasts 16 beats and each answer joined to it another 16, so the pair fills 32,
        // half of the piece. The second time it has another ending and a higher octave.
        const string call = "D4:1.5 A4:0.5 A4:2 A#4:1 A4:0.5 G4:0.5 A4:2 F4:1.5 G4:0.5 A4:1 F4:1 E4:2 C4:2 ";
        return score.Melody(0, call + "D4:1.5 F4:0.5 A4:2 C5:1.5 A4:0.5 F4:2 G4:1 A4:1 A#4:1 G4:1 A4:4", Strings, 0.16f, 0.2f)
            .Melody(32, call + "D4:1.5 F4:0.5 A4:2 C5:1.5 D5:0.5 C5:2 A#4:1 A4:1 G4:1 E4:1 A4:4", Strings, 0.16f, 0.2f, octave: 1);
    }

    static Score KingMusic()
    {
        var score = new Score(138, 64);
        for (var bar = 0; bar < 16; bar++)
        {
            // Bars 3, 7, 11 and 15 move up to F2. The long F4 notes of the melodies below are
            // placed on them: the one that closes the first melody starts at 16 + 12 = 28, which
            // is bar 7.
            var root = bar % 4 == 3 ? "F2" : "E2";
            score.Melody(bar * 4, "E2:1 B1:0.5 E2:0.5 E2:0.5 E2:0.5 B1:1", Drum, 0.4f)
                .Melody(bar * 4, $"{root}:0.5 {root}:0.5 G2:0.5 {root}:0.5 {root}:0.5 A2:0.5 G2:0.5 F2:0.5", Strings, 0.24f, 0, octave: 1);
        }
        return score.Melody(16, "E4:3 F4:1 E4:2 D4:2 E4:3 G4:1 F4:4", Strings, 0.15f, 0.3f)
            .Melody(32, "B4:3 C5:1 B4:2 A4:2 G4:3 A4:1 F4:4 E4:3 F4:1 G4:2 A4:2 B4:4 F4:4", Strings, 0.15f, 0.3f);
    }
}

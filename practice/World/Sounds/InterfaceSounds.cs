/*
 * Draws the short effects of the interface and of items as sketches of tones and noise, and enters
 * them in a sound list. For each effect, Add takes the sketch under a path and gives back what Row
 * then ties to a handle. Ui and Item do both steps for the usual cases, while the sounds of
 * putting things on are added once and shared by many rows. Where several rows have the same
 * handle, event1 tells them apart.
 */
namespace ZyrMobile.Practice.Sounds;

/// <summary>Clicks, windows and warnings, and things that are moved about.</summary>
static class InterfaceSounds
{
    /// <summary>
    /// Drop and Equip are each used by many rows, one for every kind of thing.
    /// </summary>
    const string Interface = "UI", Thing = "ITEM", Drop = "snd_dropitem", Equip = "snd_equip";

    public static void Write(SoundList list)
    {
        // Times are in milliseconds. A tone takes its start, its length, the pitch it begins and
        // ends with, and its loudness; the sketch's first number must leave room for the last of
        // them to end.
        Ui("snd_button_click", new Sketch(70, 1).Tone(0, 40, 1500, 900, 0.6f).Noise(0, 1, 18, static _ => 2600, 0.8f, 0.8f), 0.4f);
        Ui("snd_window_open", new Sketch(260, 2).Noise(0, 110, 130, static t => 700 + 1500 * t, 0.5f, 0.7f).Tone(60, 180, 620, 660, 0.25f), 0.35f);
        Ui("snd_window_close", new Sketch(240, 3).Noise(0, 60, 160, static t => 2000 - 1400 * t, 0.5f, 0.7f).Tone(20, 160, 540, 430, 0.25f), 0.35f);
        // The lower tone starts at 120, while the first still sounds until 150, so the two run
        // into each other.
        Ui("snd_error", new Sketch(330, 4).Tone(0, 150, 330, 320, 0.8f).Tone(120, 190, 247, 240, 0.8f), 0.45f);
        Ui("snd_quest", Bells(0.14f, 587, 740, 880, 1175), 0.6f);
        // The one interface row with an event1 of its own; the others are entered under
        // SoundList.None.
        Ui("snd_levup", Bells(0.11f, 523, 659, 784, 1047, 1319, 1568), 0.75f, "CHINESS");
        Ui("snd_revive", Bells(0.09f, 392, 494, 587, 784, 988, 1175), 0.6f);
        // Three gulps, at 0, 120 and 240, each gliding upwards and starting higher than the one
        // before.
        Ui("snd_potion", new Sketch(480, 5).Tone(0, 90, 260, 420, 1).Tone(120, 90, 290, 480, 0.9f).Tone(240, 110, 320, 560, 0.8f).Noise(0, 30, 60, static _ => 1800, 0.6f, 0.3f), 0.5f);
        Ui("snd_eqdanger", new Sketch(520, 6).Tone(0, 180, 880, 870, 0.7f).Tone(230, 220, 880, 870, 0.7f).Noise(0, 1, 60, static _ => 3000, 0.5f, 0.5f), 0.55f);
        Ui("snd_eqbreak", new Sketch(600, 7).Noise(0, 1, 180, static _ => 1500, 0.7f, 1.3f, 0.5f).Tone(0, 320, 1240, 1180, 0.4f).Tone(60, 260, 1730, 1600, 0.3f), 0.7f);
        // Two blows, 280 apart, each a ringing tone with a burst of noise at the same start.
        Ui("snd_repair", new Sketch(620, 8).Tone(0, 260, 1420, 1400, 0.6f).Noise(0, 1, 30, static _ => 2500, 0.6f, 1).Tone(280, 300, 1510, 1490, 0.7f).Noise(280, 1, 30, static _ => 2500, 0.6f, 1), 0.55f);
        // Fingers between the lips.
        Ui("snd_cos_summon", new Sketch(620, 9).Tone(0, 260, 1500, 2250, 0.8f).Tone(250, 330, 2300, 1650, 0.9f), 0.4f);

        // Alerts: a horn near by and one in the hills, a rattle, and the small bell of the workshop.
        Ui("snd_unique_in_range", new Sketch(900, 10).Tone(0, 380, 196, 200, 0.9f).Tone(0, 380, 392, 400, 0.3f).Tone(400, 460, 262, 258, 0.9f), 0.6f);
        Ui("snd_unique_spawned", new Sketch(1300, 11).Tone(0, 1100, 147, 146, 0.9f).Tone(60, 1000, 220, 219, 0.4f), 0.5f);
        // Three equal beats, 140 apart; the job warning below has only two, and lower, so the ear
        // can tell them apart.
        Ui("snd_character_under_attack", new Sketch(420, 12).Tone(0, 120, 740, 700, 0.8f).Tone(140, 120, 740, 700, 0.8f).Tone(280, 120, 740, 700, 0.8f), 0.5f);
        Ui("snd_character_under_attack_job", new Sketch(420, 13).Tone(0, 180, 554, 520, 0.8f).Tone(210, 180, 554, 520, 0.8f), 0.5f);
        Ui("snd_alchemy_completed", Bells(0.12f, 988, 1319), 0.5f);

        Item(Drop, "GOLD", new Sketch(480, 1).Tone(0, 160, 3100, 3080, 0.6f).Tone(90, 150, 3620, 3600, 0.5f).Tone(170, 240, 2870, 2850, 0.4f), 0.5f);
        Item(Drop, "ELIXIR", new Sketch(480, 2).Tone(0, 240, 1870, 1860, 0.6f).Tone(70, 330, 2490, 2480, 0.4f), 0.5f);
        Item(Drop, "RARE", Bells(0.07f, 1175, 1568, 2093), 0.6f);
        // With no event1 to name it, the file becomes item\drop_plain.
        Item(Drop, SoundList.None, new Sketch(260, 3).Tone(0, 110, 190, 90, 1).Noise(0, 4, 120, static _ => 700, 1.3f, 0.7f, 0.3f), 0.45f);
        // Entered by hand, since Item would give it the drop_plain path of the row above.
        list.Row(Thing, "snd_pickup", list.Add(@"item\pickup", new Sketch(220, 4).Noise(0, 40, 150, static t => 900 + 900 * t, 0.9f, 1, 0.3f).Tone(70, 90, 300, 420, 0.3f), 0.4f), 80);

        // These four sounds are added once and their results kept, so that the loop below can make
        // 34 rows from them.
        var metal = list.Add(@"item\metal", new Sketch(420, 5).Noise(0, 60, 130, static t => 2200 + 1500 * t, 0.4f, 0.8f).Tone(110, 290, 2650, 2630, 0.3f).Tone(110, 220, 3970, 3950, 0.2f), 0.5f);
        var cloth = list.Add(@"item\cloth", new Sketch(340, 6).Noise(0, 90, 90, static _ => 1500, 1.4f, 0.8f, 0.3f).Noise(150, 60, 110, static _ => 1200, 1.4f, 0.7f, 0.3f), 0.4f);
        var wood = list.Add(@"item\wood", new Sketch(260, 7).Tone(0, 70, 420, 390, 0.8f).Tone(95, 90, 360, 330, 0.7f).Noise(0, 2, 60, static _ => 900, 0.8f, 0.7f), 0.5f);
        var small = list.Add(@"item\small", new Sketch(260, 8).Tone(0, 130, 2900, 2880, 0.4f).Tone(60, 170, 3500, 3480, 0.3f), 0.35f);
        // A kind belongs in one of these lists to get a row for Equip; one that is missing from
        // them gets none here.
        foreach (var (file, kinds) in new (string, string[])[]
        {
            (metal, ["SWORD", "BLADE", "TSWORD", "DUELAXE", "DAGGER", "SPEAR", "TBLADE", "SHIELD", "HAMMER", "HELM", "PAULDRONS", "BREASTPLATE", "CUISSE", "GAUNTLET", "GREAVE"]),
            (cloth, ["CAP", "GLOVES", "ROBE", "SHOES", "TRADER", "THIEF", "HUNTER", "SCROLL"]),
            (wood, ["BOW", "CROSSBOW", "STAFF", "WAND", "HARP", "QUIVER"]),
            (small, ["EARRING", "NECKLACE", "RING", "POTION", "GOLD"]),
        })
            foreach (var kind in kinds)
                list.Row(Thing, Equip, file, 80, event1: kind);

        // The path drops the first four characters of the handle, so snd_error becomes ui\error. A
        // handle therefore has to begin with snd_.
        void Ui(string handle, Sketch sound, float loud, string event1 = SoundList.None) =>
            list.Row(Interface, handle, list.Add($@"ui\{handle[4..]}", sound, loud), 100, event1: event1);

        // The path comes from event1 in small letters, as RARE gives item\drop_rare, so two calls
        // with the same event1 would share a path.
        void Item(string handle, string event1, Sketch sound, float loud) =>
            list.Row(Thing, handle, list.Add($@"item\drop_{(event1 == SoundList.None ? "plain" : event1.ToLowerInvariant())}", sound, loud), 80, event1: event1);
    }

    /// <summary>Small bells, one after the other.</summary>
    static Sketch Bells(float pause, params ReadOnlySpan<float> pitches)
    {
        // Long enough for the last bell to fade: four bells 0.14 apart take about 1260, and the
        // last starts at 420 and ends at 1070.
        var sound = new Sketch((int)(pitches.Length * pause * 1000) + 700, 1);
        // Each bell is a steady tone and a fainter, shorter one at 2.76 times its pitch, which
        // gives the metallic ring: 523 gets about 1443 above it. Bells closer together than 650
        // overlap.
        for (var i = 0; i < pitches.Length; i++)
            sound.Tone(i * pause * 1000, 650, pitches[i], pitches[i], 0.6f).Tone(i * pause * 1000, 260, pitches[i] * 2.76f, pitches[i] * 2.76f, 0.14f);
        return sound;
    }
}

/*
 * Turns live accounts into JSON in a file and builds them again from it. Write passes each
 * character through Keep into a plain Character record, and Read goes back through Open and Wake.
 * What should outlast a restart therefore needs a property in Character, a value in Keep and a
 * step in Wake. Character ids aren't stored: the caller of Read supplies new ones through newId.
 */
using System.Text.Json;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>The file in which a village remembers its accounts, so that characters and their things are there again after a restart.</summary>
sealed class AccountBook(string path)
{
    /// <summary>
    /// Properties with only a getter stay out of the JSON, so values that the stored types merely
    /// compute aren't written. Those with init are still written and read.
    /// </summary>
    static readonly JsonSerializerOptions plain = new() { IgnoreReadOnlyProperties = true };

    /// <summary>Empty when there is none, or one that this program can't read.</summary>
    public IReadOnlyList<PracticeAccount> Read(Func<uint> newId)
    {
        // No file is the ordinary first run: the list is empty and newId isn't called.
        if (!File.Exists(path))
            return [];
        try
        {
            // The spread builds the whole list here, so ids are given out in the order of the file
            // before Read returns.
            return [.. JsonSerializer.Deserialize<Account[]>(File.ReadAllBytes(path), plain)!.Select(account => Open(account, newId))];
        }
        catch (JsonException damage)
        {
            // The damaged file has to leave its path, since the next Write replaces whatever lies
            // there. An older .unread is overwritten, and only JSON errors come this way; a
            // failure to open the file goes to the caller.
            var aside = path + ".unread";
            File.Move(path, aside, overwrite: true);
            Console.Error.WriteLine($"{path} can't be read, so everybody begins anew; it is kept as {aside}: {damage.Message}");
            return [];
        }
    }

    public void Write(IEnumerable<PracticeAccount> accounts)
    {
        // Whoever ends the program meanwhile still has the last one.
        var next = path + ".new";
        // The bytes are complete before the file is opened, so an exception while serializing
        // leaves both files as they were.
        File.WriteAllBytes(next, JsonSerializer.SerializeToUtf8Bytes(accounts.Select(static account => new Account(account.User, account.Passcode, [.. account.Characters.Select(Keep)])), plain));
        File.Move(next, path, overwrite: true);
    }

    static PracticeAccount Open(Account kept, Func<uint> newId)
    {
        var account = new PracticeAccount(kept.User) { Passcode = kept.Passcode };
        account.Characters.AddRange(kept.Characters.Select(character => Wake(character, newId())));
        return account;
    }

    /// <summary>
    /// Copies a live character into the stored form. Of the running errands only those without an
    /// end time are kept, as id and count; a timed one is gone after a restart.
    /// </summary>
    static Character Keep(PracticeCharacter who)
    {
        var (things, place) = (who.Belongings, who.Walk.Place);
        // The place is turned into map coordinates, the pair that Wake later hands to Stand.
        var at = Walk.OnMap(place);
        return new()
        {
            Name = who.Name, Body = who.Body, Scale = who.Scale, Level = who.Level, Experience = who.Experience, SkillPoints = who.SkillPoints, SkillExperience = who.SkillExperience,
            Strength = who.Strength, Intellect = who.Intellect, FreePoints = who.FreePoints, DeletedAt = who.DeletedAt,
            HomeGate = who.HomeGate, GuidePages = who.GuidePages, At = place.IsDungeon ? null : [at.X, at.Y],
            Places = new(things.Places), Stored = new(things.Stored), Avatars = new(things.Avatars), Gold = things.Gold, StoredGold = things.StoredGold, Mirel = things.Mirel,
            QuickPlaces = [.. who.QuickPlaces.All.Select(static place => new QuickPlace(place.Key, place.Value.Kind, place.Value.Data))], AutoPotion = who.AutoPotion, BotSettings = who.BotSettings,
            Skills = who.Skills, Masteries = who.Masteries, Done = [.. who.Errands.Done], Running = who.Errands.All.Where(static run => run.EndsAt == null).ToDictionary(static run => run.Errand.Id, static run => run.Count),
            Keepsakes = who.Keepsakes, MirelSpent = who.MirelSpent, CardsPlayed = who.CardsPlayed, Notes = who.Notes.Keep(),
        };
    }

    /// <summary>
    /// Undoes Keep under a new id. What Keep doesn't store keeps the value that a new
    /// PracticeCharacter has.
    /// </summary>
    static PracticeCharacter Wake(Character kept, uint id)
    {
        var who = new PracticeCharacter(id, kept.Name, kept.Body)
        {
            Scale = kept.Scale, Level = kept.Level, Experience = kept.Experience, SkillPoints = kept.SkillPoints, SkillExperience = kept.SkillExperience,
            Strength = kept.Strength, Intellect = kept.Intellect, FreePoints = kept.FreePoints, DeletedAt = kept.DeletedAt,
            HomeGate = kept.HomeGate, GuidePages = kept.GuidePages, AutoPotion = kept.AutoPotion,
            Keepsakes = kept.Keepsakes, MirelSpent = kept.MirelSpent, CardsPlayed = kept.CardsPlayed, Notes = new(kept.Notes),
        };
        // Matches exactly two numbers. With null, as Keep writes for a dungeon, Stand isn't called
        // and he stays where a new character begins.
        if (kept.At is [var x, var z])
            who.Walk.Stand(x, z);
        who.Belongings.Fill(kept.Places, kept.Stored, kept.Avatars);
        (who.Belongings.Gold, who.Belongings.StoredGold, who.Belongings.Mirel) = (kept.Gold, kept.StoredGold, kept.Mirel);
        foreach (var place in kept.QuickPlaces)
            who.QuickPlaces.Put(place.Place, place.Kind, place.Data);
        foreach (var (type, text) in kept.BotSettings)
            who.BotSettings[type] = text;
        // Cleared first, so that he has exactly the kept skills and none that a new character may
        // bring; the same goes for the masteries below.
        who.Skills.Clear();
        who.Skills.AddRange(kept.Skills);
        who.Masteries.Clear();
        foreach (var (mastery, level) in kept.Masteries)
            who.Masteries[mastery] = level;
        // Goes through the known errands and not the kept ids, so an id that no longer exists is
        // passed over. Done wins over Running: an id in both is finished. One kept as running with
        // count 7 is begun again and then set to 7.
        foreach (var errand in Errand.All)
            if (kept.Done.Contains(errand.Id))
                who.Errands.Finish(errand);
            else if (kept.Running.TryGetValue(errand.Id, out var count))
                who.Errands.Begin(errand, seconds: 0).Count = count;
        return who;
    }

    /// <summary>
    /// The property names of these records are the names in the file. After renaming one, its value
    /// in an existing file is no longer found.
    /// </summary>
    sealed record Account(string User, string? Passcode, Character[] Characters);
    sealed record QuickPlace(byte Place, byte Kind, uint Data);

    sealed class Character
    {
        /// <summary>
        /// An entry without a name raises a JsonException, and Read then sets the whole file aside.
        /// The other properties may be missing and keep their defaults.
        /// </summary>
        public required string Name { get; init; }
        public uint Body { get; init; }
        public byte Scale { get; init; }
        public byte Level { get; init; }
        public ulong Experience { get; init; }
        public uint SkillPoints { get; init; }
        public uint SkillExperience { get; init; }
        public ushort Strength { get; init; }
        public ushort Intellect { get; init; }
        public ushort FreePoints { get; init; }
        public DateTime? DeletedAt { get; init; }
        public uint HomeGate { get; init; }
        public ulong GuidePages { get; init; }

        /// <summary>Where he stood on the land; null in the cellar, from which he comes home.</summary>
        public float[]? At { get; init; }
        /// <summary>
        /// Begins empty, as the other collections do, so that a file without this property can
        /// still be read.
        /// </summary>
        public Dictionary<byte, Goods> Places { get; init; } = [];
        public Dictionary<byte, Goods> Stored { get; init; } = [];
        public Dictionary<byte, Goods> Avatars { get; init; } = [];
        public ulong Gold { get; init; }
        public ulong StoredGold { get; init; }
        public MirelBalance Mirel { get; init; }
        public QuickPlace[] QuickPlaces { get; init; } = [];
        public byte[] AutoPotion { get; init; } = [];
        public Dictionary<MacroConfigType, string> BotSettings { get; init; } = [];
        public List<uint> Skills { get; init; } = [];
        public Dictionary<uint, byte> Masteries { get; init; } = [];
        public uint[] Done { get; init; } = [];
        public Dictionary<uint, int> Running { get; init; } = [];
        public HashSet<uint> Keepsakes { get; init; } = [];
        public List<MallProtocol.MirelListRow> MirelSpent { get; init; } = [];
        public int CardsPlayed { get; init; }

        /// <summary>By feature.</summary>
        public Dictionary<string, JsonElement> Notes { get; init; } = [];
    }
}

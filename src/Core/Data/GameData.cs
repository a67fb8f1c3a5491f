using System.Diagnostics;
using System.Runtime.ExceptionServices;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// All reference data of the game. It is loaded once, its biggest tables side by side, and only read
/// afterwards.
/// </summary>
public sealed class GameData
{
    Dictionary<string, RefObject>? byCodeName, characterByCode;

    public RefObjectTable? Items { get; set; }
    public RefObjectTable? Characters { get; set; }
    public RefObjectTable? Structures { get; set; }
    public SkillTable? Skills { get; set; }
    public SkillTree? SkillTree { get; set; }
    public TextTable? Names { get; set; }
    public ShopData? Shops { get; set; }
    public TeleportData? Teleports { get; set; }
    public ItemDataExtras? ItemExtras { get; set; }

    public SkillEffects Effects { get; set; } = new();
    public VuveTitleTable VuveTitles { get; set; } = new();
    /// <summary>By item code, in any letter case.</summary>
    public Dictionary<string, ItemRareEffect> RareEffects { get; set; } = new(StringComparer.OrdinalIgnoreCase);
    public RegionInfo Zones { get; set; } = new();
    public List<EffectSound> Sounds { get; set; } = [];
    /// <summary>Stall item groups by type value.</summary>
    public Dictionary<ushort, uint> StallGroups { get; set; } = [];
    public HashSet<ushort> ArenaRegions { get; set; } = [];
    public LevelTable Levels { get; set; } = new();
    public VisualChangeTable VisualChanges { get; set; } = new();
    public ItemEffects ItemEffects { get; set; } = new();
    public EventNpcLook NpcLooks { get; set; } = new();

    public static GameData Load(string clientFolder)
    {
        using var files = GameFileSystem.Open(clientFolder);
        return Load(files);
    }

    /// <param name="partDone">
    /// Told each part's name, its share of the whole (all shares make 1; steps within a part have 0) and
    /// its seconds, on the thread that loaded it.
    /// </param>
    public static GameData Load(GameFileSystem files, Action<string, double, double>? partDone = null)
    {
        var data = new GameData();
        Task[] parts =
        [
            Part("items", 0.35, () =>
            {
                var extras = ItemDataExtras.Start();
                data.Items = RefObjectTable.Load(files, "itemdata.txt", extras.AddRow);
                extras.Finish(files);
                data.ItemExtras = extras;
            }),
            Part("characters", 0.10, () => data.Characters = RefObjectTable.Load(files, "characterdata.txt")),
            Part("skills", 0.25, () => LoadSkills(data, files, partDone)),
            Part("skill effects", 0.05, () => data.Effects = SkillEffects.Load(files)),
            Part("names", 0.15, () => data.Names = TextTable.Load(files)),
            Part("small tables", 0.05, () => data.LoadSmallTables(files)),
        ];
        try
        {
            Task.WaitAll(parts);
        }
        catch (AggregateException)
        {
            // The first part's own error, as it was thrown.
            ExceptionDispatchInfo.Throw(Array.Find(parts, static part => part.IsFaulted)!.Exception!.InnerException!);
        }

        var clock = Stopwatch.StartNew();
        data.Effects.IndexSkills(data.Skills);
        data.Shops = ShopData.Load(files, data.Items, data.Names);
        partDone?.Invoke("skill index and shops", 0.05, clock.Elapsed.TotalSeconds);
        return data;

        Task Part(string name, double share, Action load) => Task.Run(() =>
        {
            var clock = Stopwatch.StartNew();
            load();
            partDone?.Invoke(name, share, clock.Elapsed.TotalSeconds);
        });
    }

    /// <summary>The row of an id: a character's, else an item's, else a structure's.</summary>
    public RefObject? GetObject(uint id) => Characters?.Get(id) ?? Items?.Get(id) ?? Structures?.Get(id);

    public RefObject? ObjectByCodeName(string? codeName)
    {
        if (string.IsNullOrEmpty(codeName))
            return null;
        byCodeName ??= RefObjectTable.IndexByCode(
            new[] { Characters, Structures, Items }.SelectMany(static table => table?.All ?? []), StringComparer.Ordinal);
        return byCodeName.GetValueOrDefault(codeName);
    }

    /// <summary>For tables that don't mind capitals.</summary>
    public RefObject? CharacterByCodeName(string codeName) =>
        (characterByCode ??= RefObjectTable.IndexByCode(Characters?.All ?? [], StringComparer.OrdinalIgnoreCase)).GetValueOrDefault(codeName);

    /// <summary>An object's name in the shown language, else its code name.</summary>
    public string? DisplayName(RefObject? row) => row is null ? null : Names?.Get(row.NameStrId) ?? row.CodeName;

    /// <summary>The title of a berserk level, as the people of a character's country have it; null without one.</summary>
    public string? VuveTitle(int level, RefObject? body) =>
        level != 0 && body != null && VuveTitles.Key(level, body.Country) is { } key && Names?.Get(key) is { Length: > 0 } title ? title : null;

    /// <summary>The stall item group of a type, whose cash and bionic bits don't count; 0 for none.</summary>
    public uint StallGroup(ushort type) => StallGroups.GetValueOrDefault((ushort)(type & ~3));

    static void LoadSkills(GameData data, GameFileSystem files, Action<string, double, double>? partDone)
    {
        var clock = Stopwatch.StartNew();
        var tree = SkillTree.Start(files);
        partDone?.Invoke("skills: tree start", 0, clock.Elapsed.TotalSeconds);
        data.Skills = SkillTable.Load(files, tree, (step, seconds) => partDone?.Invoke(step, 0, seconds));
        data.SkillTree = tree;
        partDone?.Invoke("skills: table and tree", 0, clock.Elapsed.TotalSeconds);
    }

    void LoadSmallTables(GameFileSystem files)
    {
        Structures = RefObjectTable.LoadFile(files, "teleportbuilding.txt");
        Teleports = TeleportData.Load(files);
        Teleports.PlaceGates(Structures.Get);
        Levels = LevelTable.Load(files);
        VuveTitles = VuveTitleTable.Load(files);
        VisualChanges = VisualChangeTable.Load(files);
        ItemEffects = ItemEffects.Load(files);
        NpcLooks = EventNpcLook.Load(files);
        if (Latin(@"resinfo\itemrare.txt") is { } rare)
            RareEffects = ItemRareEffect.Parse(rare);
        if (Latin("RegionInfo.txt", "Data") is { } regions)
            Zones = RegionInfo.Parse(regions);
        if (Latin(@"resinfo\effectsound.txt") is { } sounds)
            Sounds = EffectSound.Parse(sounds);
        ArenaRegions = EventPetRule.ArenaRegions(files.Read("Media", RefObjectTable.TextDataDir + "refregion.txt"));
        foreach (var row in RefObjectTable.Rows(files, "fmntidgroupmapdata.txt", leastCells: 6))
            if (SpanNumber.TryParse(row[1], out uint group) && SpanNumber.TryParse(row[2], out int t1) &&
                SpanNumber.TryParse(row[3], out int t2) && SpanNumber.TryParse(row[4], out int t3) && SpanNumber.TryParse(row[5], out int t4))
                StallGroups[new TypeId(0, 0, t1, t2, t3, t4).Value] = group;

        string? Latin(string path, string archive = "Media") => files.Read(archive, path) is { } bytes ? ZyrText.Latin1.GetString(bytes) : null;
    }
}

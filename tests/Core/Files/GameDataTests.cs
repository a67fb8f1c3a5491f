/*
 * Writes a small practice world to disk, loads it as game data and checks what the tables say.
 * PracticeFiles fills a temporary folder, opens it as a file system and serves as class fixture,
 * so the tests that take it read one and the same folder and must leave its tables as they are.
 * The tests on foreign, missing, damaged and broken files use a path or folder of their own, which
 * keeps their damage away from the shared one.
 */
using ZyrMobile.Client;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Tests.Core.Files;

/// <summary>The tables of the practice world, written once for all tests that read them.</summary>
public sealed class PracticeFiles : IDisposable
{
    readonly TempFolder root = new();

    public PracticeFiles()
    {
        var folder = new PracticeFolder(root.Path);
        WriteTables(folder);
        ClientInfoFiles.Write(folder);
        Files = GameFileSystem.Open(root.Path);
    }

    public GameFileSystem Files { get; }

    /// <summary>
    /// Static and apart from the constructor, so that the damage test can fill a folder of its own
    /// with the same tables.
    /// </summary>
    public static void WriteTables(PracticeFolder folder)
    {
        ObjectTables.Write(folder);
        SkillTables.Write(folder);
        SkillEffectTable.Write(folder);
        ShopTables.Write(folder);
        TextTables.Write(folder);
        WorldTables.Write(folder);
        LandFiles.WriteLists(folder);
    }

    public void Dispose()
    {
        // Closed before the folder is deleted, as some platforms refuse to delete a file that is
        // still open.
        Files.Dispose();
        root.Dispose();
    }
}

public sealed class GameDataTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    [Fact]
    public void ThePracticeFolderTellsWhereToLogIn()
    {
        // Written after the file system was opened, so the load has to read the port as it stands
        // in the folder now.
        ClientInfoFiles.WritePort(practice.Files.Root, 15779);
        var info = ClientInfo.Load(practice.Files);
        Assert.Equal((22, 15779, 188u), (info.Locale, info.GatewayPort, info.Version));
        Assert.Equal([PacketServer.Host], Assert.Single(info.Divisions).Gateways);
    }

    [Fact]
    public void ThePracticeWorldLoadsWhole()
    {
        // Keeps the last share reported for each part and bears calls from several threads at
        // once. The shares must add up to 1, so the progress can't leave out a part.
        var shares = new System.Collections.Concurrent.ConcurrentDictionary<string, double>();
        var data = GameData.Load(practice.Files, (part, share, _) => shares[part] = share);
        Assert.Equal(1.0, shares.Values.Sum(), 6);

        var sword = data.GetObject(Names.Objects.Sword)!;
        Assert.Equal("Reed Sword", data.DisplayName(sword));
        Assert.Equal((true, true, 1), (sword.Type.IsEquipment, sword.Item is not null, sword.Item!.ReqLevel));
        Assert.Equal(Names.Models.Sword, "res\\" + sword.ModelPath);
        Assert.True(data.GetObject(Names.Objects.Potion)!.SlotShowsCount);
        Assert.Equal(2, data.GetObject(Names.Objects.BoarKing)!.Models!.Length);
        Assert.Equal(data.GetObject(Names.Objects.Gate), data.ObjectByCodeName(Names.Objects.GateCode));
        // The lookup by code name heeds letter case, so the lowered name finds nothing.
        Assert.Null(data.ObjectByCodeName(Names.Objects.GateCode.ToLowerInvariant()));
        Assert.True(data.ItemExtras!.Prices.TryGet(Names.Objects.Sword, out var price) && price is { CanRepair: true, Price: 400, SellPrice: 100 });

        var haste = data.Skills!.Get(Names.Skills.Haste)!;
        Assert.Equal((true, 600_000, true), (haste.HasDura, haste.DurationMs, SkillParams.SpeedBuff(haste.Params, out var speeds) && speeds));
        Assert.Equal(haste.Id, data.SkillTree!.ChainAt(Names.Masteries.Mending, 1, 0));
        Assert.True(data.Levels.ExpToNext(1) > 0);

        // Goes from the gate's object to its teleport point, from there to the first link, and
        // takes the region of the point that the link leads to.
        Assert.Equal(Names.Regions.FarHill, data.Teleports!.Points[data.Teleports.From(data.Teleports.PointOf(Names.Objects.Gate)!.Id)[0].To].Region);
        Assert.True(data.Zones.ZoneAt(Names.Regions.Village, 900, 900)!.Town);
        // A negative slot means that the item can't be worn, and such items are left out; the
        // others need a row.
        Assert.All(data.Items!.All.Where(static item => ItemSetTable.EquipSlot(item.Type) >= 0), item => Assert.NotNull(data.VisualChanges.Row(new(item))));
    }

    [Fact]
    public void PracticeSkillsShowAndPracticeShopsSell()
    {
        var data = GameData.Load(practice.Files);
        // Skills with activity 0 are passed over. The others need an effect set with at least one
        // row or animation set, and the code name in the message tells which skill lacks it.
        foreach (var skill in data.Skills!.All.Where(static skill => skill.Activity != 0))
            Assert.True(data.Effects.SetFor(skill.Id) is { } shown && (shown.Rows.Any() || shown.AniSets.Any()), skill.CodeName);
        Assert.Equal([Names.Motions.Attack3], data.Effects.SetFor(Names.Skills.Slash)!.AniSets[0].Shot);
        Assert.Equal(Names.Effects.Arrow, data.Effects.SetFor(Names.Skills.Arrow)!.Rows[0].Effect);

        var smithy = data.Shops!.For(Names.Objects.SmithCode)!;
        Assert.Equal([48, 35, 54, 54], smithy.Select(static tab => tab.Goods.Count));
        Assert.Equal("Arms", data.Names!.Get(smithy[0].NameStrId));
        // Whoever has saved for the next sword strikes harder with it, also than with the smith's own.
        var blows = Armoury.All.Where(static arm => arm.After == Names.Objects.WestSword).Select(static arm => arm.Item).Prepend(Names.Objects.FineSword)
            .Select(static sword => new Goods(sword).Stats![ItemStat.PhyAttackMax]).ToArray();
        // Sorting without duplicates gives back the same list only if the blows rise strictly: 10,
        // 12, 15 would pass, 10, 10, 15 would not. The fine sword was put in front, so it has to
        // be the weakest.
        Assert.Equal(blows.Distinct().Order(), blows);
        Assert.Equal(60u, ShopGood.BoughtDurability(smithy[0].Goods[0].AsItem()));
        Assert.Equal([true, false], data.Shops.For(Names.Objects.InnkeeperCode)![1].Goods.Select(static good => good.PaysGold));
        Assert.StartsWith("Sit down", data.Shops.GreetingOf(Names.Objects.InnkeeperCode));
    }

    [Fact]
    public void ObjectsTakeHitsAsTheirOriginDoes()
    {
        var data = GameData.Load(practice.Files);
        var records = CharacterInfoRecords.Build(data);
        Assert.Equal(Names.Objects.BoarKingCode, records.Find(Names.Objects.BoarKing, 0)!.Code);
        // For the sword the record follows the origin given with it: a known origin code leads to
        // that character's record, no origin to the first character's.
        Assert.Equal(Names.Objects.BoarCode, records.Find(Names.Objects.Sword, records.OriginId(new() { OriginCodeName = Names.Objects.BoarCode }))!.Code);
        Assert.Equal(data.Effects.FirstCharacterCode, records.Find(Names.Objects.Sword, records.OriginId(null))!.Code);
    }

    [Fact]
    public void ThePracticeFolderLeavesOtherFilesAlone()
    {
        using var root = new TempFolder();
        var mine = root.Write("Data/mine.txt", [1]);
        Assert.Throws<IOException>(() => PracticeFolder.Make(root.Path));
        Assert.True(File.Exists(mine));
    }

    [Fact]
    public void AMissingFolderGivesEmptyTables()
    {
        var data = GameData.Load("/none");
        // The load doesn't throw here: the tables exist without rows, and lookups in them answer
        // null.
        Assert.Equal((0, 0, 0), (data.Items!.Count, data.Skills!.Count, data.Names!.Count));
        Assert.Null(data.Zones.ZoneAt(25000, 1, 1));
        Assert.Null(data.DisplayName(null));
    }

    [Fact]
    public void DamagedTablesLoseRowsAndNothingElse()
    {
        using var root = new TempFolder();
        var folder = new PracticeFolder(root.Path);
        PracticeFiles.WriteTables(folder);
        var random = new Random(7);
        foreach (var path in Directory.GetFiles(root.Path, "*.txt", SearchOption.AllDirectories))
        {
            // Lists stay, so that the damaged parts are read at all.
            if (new FileInfo(path).Length < 60)
                continue;
            var bytes = File.ReadAllBytes(path);
            // One write for each 20 bytes, so a file of 1000 bytes gets 50, some perhaps on the
            // same spot. The first two bytes are spared, and the fixed seed repeats the same run
            // of numbers.
            for (var i = 0; i < bytes.Length / 20; i++)
                bytes[random.Next(2, bytes.Length)] = (byte)random.Next(256);
            // Cuts off the last quarter and one byte more: 1000 bytes become 749, which may end in
            // the middle of a row.
            File.WriteAllBytes(path, bytes[..(bytes.Length * 3 / 4 - 1)]);
        }
        Assert.True(GameData.Load(root.Path).Items!.Count > 0);
    }

    [Fact]
    public void TheFirstBrokenPartFailsTheLoad()
    {
        using var root = new TempFolder();
        root.Write("Media.pk2", new byte[300]);
        // Assert.Throws wants exactly this type, so the load must pass the exception on without
        // wrapping it in an AggregateException.
        Assert.Throws<FormatException>(() => GameData.Load(root.Path));
    }
}

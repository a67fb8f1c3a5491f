using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>A guild in the server's own books, and how the server tells of it.</summary>
sealed class PracticeGuild(uint id, string name)
{
    public const byte ForBlessing = 0, ForWalls = 1, ForPeople = 2, ForGrowth = 5, ForGoods = 6, ForVault = 7, ForOthers = 8;
    const int PieceBytes = 900, Remembers = 50;

    public uint Id { get; init; } = id;
    public string Name { get; init; } = name;
    public byte Level { get; set; } = 1;
    public uint Points { get; set; }

    /// <summary>Which of its emblems it has, 0 for none.</summary>
    public uint Emblem { get; set; }
    public uint LastEmblem { get; set; }
    public string NoticeTitle { get; set; } = "";
    public string NoticeText { get; set; } = "";
    public List<GuildMember> Members { get; init; } = [];
    public List<UnionGuild> Union { get; init; } = [];
    public Dictionary<uint, PracticeWar> Wars { get; init; } = [];

    /// <summary>What its members share.</summary>
    public SortedDictionary<byte, Goods> Stored { get; init; } = [];
    public ulong Gold { get; set; }

    /// <summary>Gold that a won war has brought, until its master fetches it.</summary>
    public uint Spoils { get; set; }

    /// <summary>When points were spent, by whom, and what for: see <see cref="GuildKeeperProtocol.GpUseKey"/>.</summary>
    readonly List<(DateTime At, string By, uint Points, byte Use)> spent = [];

    public GuildMember? Find(string who) => Members.Find(member => member.Name == who);

    /// <summary>The packets that tell all of it, as somebody comes who belongs to it.</summary>
    public IEnumerable<Packet> Whole()
    {
        yield return new(GuildProtocol.InfoBegin);
        foreach (var bytes in Body(new(GuildProtocol.InfoData)).GetBytes().Chunk(PieceBytes))
            yield return new(GuildProtocol.InfoData, encrypted: false, massive: false, bytes);
        yield return new(GuildProtocol.InfoEnd);
        if (Union.Count > 0)
            yield return UnionNotice();
        yield return WarNotice();
    }

    public Packet Body(Packet packet)
    {
        packet.WriteUInt32(Id);
        packet.WriteAscii(Name);
        packet.WriteUInt8(Level);
        packet.WriteUInt32(Points);
        packet.WriteAscii(NoticeTitle);
        packet.WriteAscii(NoticeText);
        packet.WriteUInt32(Emblem);
        packet.WriteUInt8Array([0, (byte)Members.Count]);
        foreach (var member in Members)
            Write(packet, member);
        packet.WriteUInt8(0); // nobody votes
        return packet;
    }

    /// <summary>A change, which its members hear of.</summary>
    public static Packet Update(byte kind, params ReadOnlySpan<byte> rest)
    {
        var packet = new Packet(GuildProtocol.Update);
        packet.WriteUInt8(kind);
        packet.WriteUInt8Array(rest);
        return packet;
    }

    public static Packet Write(Packet packet, GuildMember member)
    {
        packet.WriteUInt32(member.Id);
        packet.WriteAscii(member.Name);
        packet.WriteUInt8Array([member.Class, member.Level]);
        packet.WriteUInt32Array<uint>([member.Contribution, member.Permissions, member.Record48, member.Record52, member.Record56]);
        packet.WriteAscii(member.GrantName);
        packet.WriteUInt32(member.RefObjId);
        packet.WriteUInt8Array([member.SiegePosition, member.Online ? (byte)0 : (byte)1]);
        return packet;
    }

    public static Packet Write(Packet packet, UnionGuild guild)
    {
        packet.WriteUInt32(guild.Id);
        packet.WriteAscii(guild.Name);
        packet.WriteUInt8(guild.Level);
        packet.WriteAscii(guild.MasterName);
        packet.WriteUInt32(guild.MasterRefObjId);
        packet.WriteUInt8(guild.MemberCount);
        return packet;
    }

    public void Remember(DateTime at, string by, uint points, byte use)
    {
        spent.Add((at, by, points, use));
        if (spent.Count > Remembers)
            spent.RemoveAt(0);
    }

    /// <summary>What it has spent points on lately, as its keeper and its fortress tell.</summary>
    public void WriteHistory(Packet history)
    {
        history.WriteUInt8(spent.Count);
        foreach (var (at, by, points, use) in spent)
        {
            history.WriteUInt32((uint)new DateTimeOffset(at).ToUnixTimeSeconds());
            history.WriteAscii(by);
            history.WriteUInt32(points);
            history.WriteUInt8(use);
        }
    }

    /// <summary>What the keeper has of its things.</summary>
    public IEnumerable<Packet> Storage()
    {
        var begin = new Packet(GuildKeeperProtocol.StorageBegin);
        begin.WriteUInt64(Gold);
        yield return begin;
        var contents = new Packet(GuildKeeperProtocol.StorageChunk);
        contents.WriteUInt8Array([Belongings.StorageSize, (byte)Stored.Count]);
        foreach (var (place, goods) in Stored)
        {
            contents.WriteUInt8(place);
            CharacterRecords.WriteGoods(contents, goods);
        }
        yield return contents;
        yield return new(GuildKeeperProtocol.StorageEnd);
    }

    public Packet WarNotice()
    {
        var packet = new Packet(GuildWarProtocol.WarList);
        packet.WriteUInt8(Wars.Count);
        foreach (var war in Wars.Values)
            war.Write(packet, Id);
        return packet;
    }

    Packet UnionNotice()
    {
        var packet = new Packet(GuildProtocol.UnionInfo);
        packet.WriteUInt32Array<uint>([1, 0, Union[0].Id]);
        packet.WriteUInt8(Union.Count);
        foreach (var guild in Union)
            Write(packet, guild);
        return packet;
    }
}

/// <summary>A war of a guild with another one.</summary>
sealed record PracticeWar(uint Id, uint EnemyId, string Enemy, byte Goal, uint Gold, DateTime? Ends)
{
    public uint Ours { get; set; }
    public uint Theirs { get; set; }

    /// <summary>When it is over, once both guilds have been told of its end.</summary>
    public DateTime? Closes { get; set; }

    /// <summary>Its end was proposed.</summary>
    public bool IsPeace { get; set; }

    /// <summary>Points that win it; null if only its end decides.</summary>
    public int? Needed => Goal > 0 && Goal < GuildWarRules.VictoryPoints.Count ? GuildWarRules.VictoryPoints[Goal] : null;

    /// <summary>One side has as many points as both had agreed on.</summary>
    public bool IsDecided => Math.Max(Ours, Theirs) >= Needed;

    public void Write(Packet packet, uint guild)
    {
        packet.WriteUInt32(Id);
        packet.WriteUInt32(Ends is { } end ? (uint)Math.Max(0, (end - ServerTime.UtcNow).TotalSeconds) : int.MaxValue);
        packet.WriteUInt8(Goal);
        packet.WriteUInt32Array<uint>([Gold, guild, EnemyId, Ours, Theirs]);
        packet.WriteAscii(Enemy);
    }
}

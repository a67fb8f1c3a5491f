/*
 * Builds the packets that declare, answer and end a guild war, and decodes what the server tells
 * of wars. The list, offer and update readers hand one `KeepReader` to the private helpers, which
 * advance it, and test `Missed` after the reads, so a truncated packet gives false. `ReadWarList`
 * changes the given `GuildWarBook`; the other readers only hand back values for the caller to
 * apply.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Declaring and ending wars between guilds, and what the server tells of them.</summary>
public static partial class GuildWarProtocol
{
    public const ushort WarList = 0x3109;

    /// <summary>A declaration, of the player's guild or of another one.</summary>
    public const ushort Request = 0x7110, RequestResponse = 0xB110;
    public const ushort EndRequest = 0x7112, EndResponse = 0xB112;
    public const ushort Answer = SimpleQuestionProtocol.Opcode;
    public const byte QuestionType = 10;

    /// <summary>
    /// Both Ending kinds lead to the same update.
    /// </summary>
    public const byte KindLeft = GuildProtocol.KindDisbanded, KindBegan = 25, KindEnding = 26, KindEnding2 = 27, KindEnded = 28, KindKill = 29,
        KindTime = 31, KindRenamed = 35, KindRequestAnswer = GuildProtocol.KindWarRefused;

    public const byte SideMine = 1, SideEnemy = 2;

    /// <summary>
    /// The period must already be packed by `PackPeriod`. Limits such as `MostGold` are checked by
    /// `CheckRequest`, not here. `ReadOffer` expects this same field order.
    /// </summary>
    public static Packet BuildRequest(string? enemyName, byte goal, uint period, uint gold)
    {
        var packet = new Packet(Request);
        packet.WriteAscii(enemyName ?? "");
        packet.WriteUInt8(0);
        packet.WriteUInt32(period);
        packet.WriteUInt8(goal);
        packet.WriteUInt32(gold);
        return packet;
    }

    public static Packet BuildAnswer(bool accept)
    {
        var packet = new Packet(Answer);
        packet.WriteUInt8(1);
        packet.WriteUInt8(accept ? 1 : 0);
        return packet;
    }

    public static Packet BuildEnd(uint warId) => GuildProtocol.U32Only(EndRequest, warId);

    /// <summary>Reads all wars of the guild, which replace the known ones; those stay when the list is malformed.</summary>
    public static bool ReadWarList(Packet? packet, GuildWarBook? book, uint myGuildId)
    {
        if (book == null)
            return false;
        var read = new KeepReader(packet);
        // The smallest entry is four bytes, a lone id 0 with no fields or name after it.
        var wars = new (GuildWarDef War, string Enemy)[read.Count(sizeof(uint))];
        for (var i = 0; i < wars.Length && !read.Missed; i++)
        {
            var war = Definition(read);
            wars[i] = (war, war.WarId != 0 ? read.Text() : "");
        }
        // Everything is parsed before the book is touched, so a malformed list can't leave it half
        // filled.
        if (read.Missed)
            return false;
        // Empties only the wars; `RequestState`, `Ending` and the chosen ids keep their values.
        book.Clear();
        // `Add` drops id 0, repeated ids, wars of other guilds and those beyond `MaxWars`; the
        // result is still true.
        foreach (var (war, enemy) in wars)
            book.Add(war, enemy, myGuildId);
        return true;
    }

    public static bool TryReadOffer(Packet? packet, out GuildWarOffer offer) => ReadOffer(new(packet), out offer);

    /// <param name="isWar">It is about a war, readable or not.</param>
    public static bool TryReadQuestion(Packet? packet, out bool isWar, out GuildWarOffer offer)
    {
        var read = new KeepReader(packet);
        // Set before the offer is read, so a caller can tell a broken war question from one about
        // something else.
        isWar = read.U8() == QuestionType;
        offer = default;
        if (!isWar)
            return false;
        read.U32();
        return ReadOffer(read, out offer);
    }

    /// <summary>Only a 2 refuses.</summary>
    public static bool TryReadResult(Packet? packet, out bool ok, out ushort error)
    {
        ok = ServerResult.Read(packet, out error);
        // False only when there is neither success nor an error code to show.
        return ok || error != 0;
    }

    public static bool TryReadUpdate(Packet? packet, out GuildWarUpdate update)
    {
        var read = new KeepReader(packet);
        // An unknown kind gives `None` and still counts as read. Arguments are evaluated as
        // written, so their order here is the order in the packet.
        update = read.U8() switch
        {
            KindLeft => new(GuildWarUpdateKind.Left),
            KindBegan => Began(read),
            KindEnding or KindEnding2 => new(GuildWarUpdateKind.Ending, read.U32()),
            KindEnded => new(GuildWarUpdateKind.Ended, read.U32(), Winner: read.U32()),
            KindKill => Kill(read),
            KindTime => new(GuildWarUpdateKind.Time, read.U32(), Value: read.U32()),
            KindRenamed => new(GuildWarUpdateKind.Renamed, GuildId: read.U32(), Name: read.Text()),
            KindRequestAnswer => RequestAnswer(read),
            _ => default,
        };
        // Discards fields taken from a packet that ended early.
        if (read.Missed)
            update = default;
        return !read.Missed;
    }

    static GuildWarUpdate Began(KeepReader read)
    {
        var war = Definition(read);
        // With id 0 no name follows, and the update keeps its kind with `WarId` 0.
        return new(GuildWarUpdateKind.Began, war.WarId, war, war.WarId != 0 ? read.Text() : null);
    }

    static GuildWarUpdate Kill(KeepReader read)
    {
        // Named arguments keep the packet's order: side, war, points, member, name. Reordering
        // them would misread the packet.
        var kill = new GuildWarUpdate(GuildWarUpdateKind.Kill, Side: read.U8(), WarId: read.U32(), Value: read.U32(), MemberId: read.U32(), OtherName: read.Text());
        // Somebody in a job suit is named by his second name only.
        return kill.OtherName!.Length > 0 ? kill : kill with { OtherName = JobSuitRules.NameMark + read.Text() };
    }

    /// <summary>
    /// Another code, such as 1, gives an update of kind `None`.
    /// </summary>
    static GuildWarUpdate RequestAnswer(KeepReader read) =>
        read.U8() switch
        {
            0 => new(GuildWarUpdateKind.Refused, Name: read.Text()),
            2 => new(GuildWarUpdateKind.NoAnswer, Name: read.Text()),
            3 => new(GuildWarUpdateKind.CannotAccept),
            _ => default,
        };

    static bool ReadOffer(KeepReader read, out GuildWarOffer offer)
    {
        var name = read.Text();
        read.U8();
        // Period comes before goal in the packet, but after it in `GuildWarOffer`.
        var (period, goal, gold) = (read.U32(), read.U8(), read.U32());
        offer = read.Missed ? default : new(name, goal, period, gold);
        return !read.Missed;
    }

    // Nothing follows the id 0.
    static GuildWarDef Definition(KeepReader read) =>
        read.U32() is var id and not 0
            ? new(id, read.U32(), read.U8(), read.U32(), read.U32(), read.U32(), read.U32(), read.U32())
            : default;
}

/*
 * Reads the server's quest packets into records and builds the packets that the game sends back.
 * ReadProgress and ReadMark throw on bad data, while the Try readers for updates, marks, talks and
 * reward offers run through Try, which turns such a failure into null. The readers of results
 * check how much is left instead and report through their return value. Fields must be read in
 * exactly the order in which they were sent, since each read moves the packet on.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What server and game tell each other about quests.</summary>
public static partial class QuestProtocol
{
    public const ushort Talk = 0x30D4, Update = 0x30D5, MarkAdded = 0x30D6, MarkRemoved = 0x30D7, RewardRequest = 0x70D8, RewardResponse = 0xB0D8,
        AbandonRequest = 0x70D9, AbandonResponse = 0xB0D9, RewardOffer = 0x3514, RewardChoice = 0x7515, RewardChoiceResponse = 0xB515;

    /// <summary>
    /// A choice of up to 32 items also fits the single byte that carries its count.
    /// </summary>
    public const int MaxKeyLength = 256, MaxRewardItems = 32;

    const byte Accepted = 1, Refused = 2;
    const int PlaceBytes = 12;

    /// <summary>Reads a running quest behind its id.</summary>
    /// <exception cref="FormatException">or an <see cref="EndOfStreamException"/> when it makes no sense or is cut short.</exception>
    public static QuestProgress ReadProgress(Packet packet, uint questId)
    {
        // Initializers run in the order written, so reordering them would mix up the bytes. The
        // flags come last because they decide which of the following parts are there at all.
        var quest = new QuestProgress { RefQuestId = questId, Achievement = packet.ReadUInt8(), Mark = packet.ReadUInt8(), Flags = packet.ReadUInt8() };
        // A part that isn't sent keeps its default, here NoLimit; QuestBook looks at the flags
        // when merging, to tell that from a real value.
        if (Has(QuestProgress.FlagTime))
            quest.RemainingTime = packet.ReadUInt32();
        if (Has(QuestProgress.FlagStatus))
            quest.Status = packet.ReadUInt8();
        // The count is read once, before the loop. Arguments are evaluated from left to right: id,
        // status, key, then a count byte and that many values. SetTask keeps the tasks sorted by
        // id, and a repeated id replaces the earlier one.
        for (int left = Has(QuestProgress.FlagTasks) ? packet.ReadUInt8() : 0; left > 0; left--)
            quest.SetTask(new(packet.ReadUInt8(), packet.ReadUInt8(), Key(packet), packet.ReadUInt32Array(packet.ReadUInt8())));
        if (Has(QuestProgress.FlagNpcs))
            quest.Npcs.AddRange(packet.ReadUInt32Array(packet.ReadUInt8()));
        return quest;

        bool Has(byte flag) => (quest.Flags & flag) != 0;
    }

    public static QuestMark ReadMark(Packet packet)
    {
        var (id, flags, kind, region, place) = (packet.ReadUInt32(), packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt16(), packet.ReadUInt8Array(PlaceBytes));
        // The last field is on the wire only with this flag; reading it regardless would run into
        // whatever follows the mark.
        return new(id, flags, kind, region, place, (flags & QuestNpcMarks.FlagCharacter) != 0 ? packet.ReadUInt32() : 0);
    }

    // Each gives null or false for what can't be read.

    public static QuestUpdate? TryReadUpdate(Packet packet) => Try(packet, static packet =>
    {
        var (kind, id) = (packet.ReadUInt8(), packet.ReadUInt32());
        // Only Added and Changed carry a body; other kinds end behind the id and leave the quest
        // null.
        return new QuestUpdate(kind, id, kind is QuestUpdate.Added or QuestUpdate.Changed ? ReadProgress(packet, id) : null);
    });

    public static QuestMark? TryReadMark(Packet packet) => Try(packet, ReadMark);

    public static QuestTalk? TryReadTalk(Packet packet) => Try(packet, static packet =>
    {
        var (kind, key) = (packet.ReadUInt8(), Key(packet));
        var options = new List<string>();
        for (int left = kind is QuestTalk.List or QuestTalk.ListNamed ? packet.ReadUInt8() : 0; left > 0; left--)
            options.Add(Key(packet));
        // A named list has an object key and a number behind its options; for other kinds these
        // become "" and 0.
        return kind == QuestTalk.ListNamed ? new QuestTalk(kind, key, options, Key(packet), packet.ReadUInt32()) : new(kind, key, options, "", 0);
    });

    /// <summary>
    /// Try needs a class to have null for failure, and the offer is a struct, so it travels in a
    /// Box.
    /// </summary>
    public static QuestRewardOffer? TryReadRewardOffer(Packet packet) =>
        Try(packet, static packet => new Box<QuestRewardOffer>(new(packet.ReadUInt32(), packet.ReadUInt8(), Key(packet))))?.Value;

    /// <summary>Whether the player may give a quest up, or why not.</summary>
    public static bool TryReadAbandonResult(Packet packet, out bool accepted, out byte reason)
    {
        var understood = TryReadResult(packet, out accepted);
        // A reason is read only after a refusal and only if a byte is left; otherwise it is 0.
        reason = understood && !accepted && packet.RemainingRead() > 0 ? packet.ReadUInt8() : (byte)0;
        return understood;
    }

    public static bool TryReadRewardResult(Packet packet, out bool accepted, out ushort error)
    {
        var understood = TryReadResult(packet, out accepted);
        // Here the error takes two bytes, so a single one left over is not read and the error
        // stays 0.
        error = understood && !accepted && packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;
        return understood;
    }

    public static bool TryReadRewardChoiceResult(Packet packet, out bool accepted, out byte reason)
    {
        (accepted, reason) = (false, 0);
        if (packet.RemainingRead() == 0)
            return false;
        // Unlike TryReadResult, this returns true for any result byte: a 7 gives true with
        // accepted false and reason 0.
        var result = packet.ReadUInt8();
        accepted = result == Accepted;
        if (result == Refused && packet.RemainingRead() > 0)
            reason = packet.ReadUInt8();
        return true;
    }

    public static Packet ChooseOption(byte id)
    {
        var packet = new Packet(Talk);
        packet.WriteUInt8(id);
        return packet;
    }

    public static Packet RequestReward(uint questId) => About(RewardRequest, questId);
    public static Packet Abandon(uint questId) => About(AbandonRequest, questId);

    public static Packet ChooseReward(uint questId, IEnumerable<uint> itemIds)
    {
        // Cut before counting, so that the count byte matches the ids written behind it.
        var items = itemIds.Take(MaxRewardItems).ToArray();
        var packet = About(RewardChoice, questId);
        packet.WriteUInt8((byte)items.Length);
        packet.WriteUInt32Array(items);
        return packet;
    }

    public static string? AbandonErrorKey(byte reason) => reason switch
    {
        4 => "UIIT_MSG_ZYR_ABORT_QUEST_ERROR_NOT_ALLOWED",
        5 => "UIIT_STT_QUEST_GIVEUP_1",
        _ => null,
    };

    static bool TryReadResult(Packet packet, out bool accepted)
    {
        // An empty packet counts as 0, which is neither accepted nor refused, so the caller gets
        // false.
        var result = packet.RemainingRead() > 0 ? packet.ReadUInt8() : (byte)0;
        accepted = result == Accepted;
        return result is Accepted or Refused;
    }

    static Packet About(ushort opcode, uint questId)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(questId);
        return packet;
    }

    static T? Try<T>(Packet packet, Func<Packet, T> read) where T : class
    {
        try
        {
            // Only bad or cut-short data becomes null; other exceptions reach the caller.
            return read(packet);
        }
        catch (Exception failure) when (failure is FormatException or EndOfStreamException)
        {
            return null;
        }
    }

    /// <summary>
    /// Throws instead of returning null, so that one bad key gives up the whole packet.
    /// </summary>
    static string Key(Packet packet) => packet.TryReadText(MaxKeyLength, out var key) ? key : throw new FormatException("a text key of a quest is too long or cut short");

    sealed record Box<T>(T Value);
}

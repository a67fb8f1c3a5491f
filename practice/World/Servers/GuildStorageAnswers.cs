/*
 * Opens, lists and closes a guild's shared storage, and moves gold and things between it and a
 * member's belongings. AddTo registers the plain requests, while Change is called with a storage
 * operation and says whether it was one of the guild's. Inside Change, the local Answer replies to
 * the client first, and its result decides whether anything is moved.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What a guild keeps together, gold and things.</summary>
sealed class GuildStorageAnswers(GuildAnswers guilds) : ISubject
{
    const byte Accepted = 1;

    public void AddTo(PacketServer server)
    {
        guilds.OnMember(server, GuildKeeperProtocol.StorageOpenRequest, GuildProtocol.RightStorage, static (client, _, _, _) => client.Send(GuildKeeperProtocol.StorageOpenResponse, Accepted));
        guilds.OnMember(server, GuildKeeperProtocol.StorageDataRequest, GuildProtocol.RightStorage, static (client, guild, _, _) =>
        {
            client.Send(GuildKeeperProtocol.StorageDataResponse, Accepted);
            GuildAnswers.SendAll(client, guild.Storage());
        });
        guilds.OnMember(server, GuildKeeperProtocol.StorageCloseRequest, 0, static (client, _, _, _) => client.Send(GuildKeeperProtocol.StorageCloseResponse, Accepted));
    }

    /// <summary>
    /// Returns false only for an operation outside the guild's range, which leaves it to the
    /// caller. A refused operation still returns true, because the client has had its answer.
    /// </summary>
    public bool Change(ServerClient client, PracticeCharacter who, Packet request)
    {
        const ushort invalid = 3, notEnoughGold = 6159;

        var (operation, belongings) = (request.GetBytes()[0], who.Belongings);
        if (operation is < StorageProtocol.OpGuildMove or > StorageProtocol.OpGuildGoldOut)
            return false;
        if (guilds.GuildOf(who) is not { } guild)
        {
            BagAnswers.Refuse(client, invalid);
            return true;
        }
        if (operation is StorageProtocol.OpGuildGoldIn or StorageProtocol.OpGuildGoldOut)
        {
            var (amount, isIn) = (request.ReadUInt64(), operation == StorageProtocol.OpGuildGoldIn);
            // The amount must be above 0 and no more than the giving side holds, which also keeps
            // the subtraction below from wrapping. With 300 gold in the bag, paying in 200 leaves
            // 100.
            if (!Answer(amount > 0 && amount <= (isIn ? belongings.Gold : guild.Gold), BitConverter.GetBytes(amount), notEnoughGold))
                return true;
            (belongings.Gold, guild.Gold) = isIn ? (belongings.Gold - amount, guild.Gold + amount) : (belongings.Gold + amount, guild.Gold - amount);
            client.Send(Notices.Gold(who));
            return true;
        }
        byte from = request.ReadUInt8(), to = request.ReadUInt8();
        switch (operation)
        {
            case StorageProtocol.OpGuildPut:
                // A guild pays half of what others do.
                var fee = belongings.Places.TryGetValue(from, out var brought) ? Math.Max(1, brought.KeepingFee / 2) : 0;
                // A fee of 0 means the bag slot is empty, since anything found there costs at
                // least 1: a keeping fee of 7 gives 3, and 1 gives 1. An unaffordable fee gets its
                // own refusal; an empty source or a filled target gets the general one.
                if (Answer(fee > 0 && fee <= belongings.Gold && !guild.Stored.ContainsKey(to), [from, to], fee > belongings.Gold ? notEnoughGold : invalid))
                {
                    guild.Stored[to] = belongings.Take(from)!.Value;
                    belongings.Gold -= fee;
                    client.Send(Notices.Gold(who));
                }
                break;
            case StorageProtocol.OpGuildTake:
                // The thing leaves the storage before it goes into the bag, so it is never in
                // both. A filled bag slot refuses it.
                if (Answer(guild.Stored.TryGetValue(from, out var taken) && !belongings.Places.ContainsKey(to), [from, to]) && guild.Stored.Remove(from))
                    belongings.Put(to, taken);
                break;
            default:
                // The rest of the range moves within the storage. A target equal to the source
                // counts as filled and is refused. The count goes out low byte first: 300 becomes
                // 44, 1.
                if (Answer(guild.Stored.TryGetValue(from, out var moved) && !guild.Stored.ContainsKey(to), [from, to, (byte)moved.Count, (byte)(moved.Count >> 8)]) && guild.Stored.Remove(from))
                    guild.Stored[to] = moved;
                break;
        }
        return true;

        // Sends either the acceptance with its details or the refusal, and hands the condition
        // back so that callers change things only after a yes.
        bool Answer(bool done, ReadOnlySpan<byte> what, ushort refusal = invalid)
        {
            if (done)
                client.Send(InventoryProtocol.MoveResponse, [Accepted, operation, .. what]);
            else
                BagAnswers.Refuse(client, refusal);
            return done;
        }
    }
}

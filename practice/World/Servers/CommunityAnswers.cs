/*
 * Handles friendships, letters and blocked names, all of which are kept in each character's Known.
 * An invitation goes to the other player's client, whose reply comes back through Answer, or is
 * settled after a short wait if he has no client; both ways end in Decide, which writes the
 * friendship on both sides. Single and multiple letters go through the same Deliver methods, which
 * return 0 or an error code. Clients name a letter by its place in the box, so List, Read and
 * delete must agree on the order.
 */
using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Friends, letters and block lists.</summary>
sealed class CommunityAnswers(Village village, Neighbour neighbour, GuildAnswers guilds, Accounts accounts) : ISubject
{
    const byte Done = 1, Refused = 2, Reason = CommunityProtocol.ReasonRefused;
    const ushort FullList = 0x6408, AlreadyFriend = 0x6409, UnknownUser = 0x640D, FullBox = 0x6414;

    static readonly TimeSpan Thinks = TimeSpan.FromSeconds(0.8);

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(CommunityProtocol.FriendInvite, Invite);
        server.OnPlayer(CommunityProtocol.FriendAnswer, Answer);
        server.OnPlayer(CommunityProtocol.FriendDelete, static (client, who, request) =>
        {
            client.Send(CommunityProtocol.FriendDeleteResponse, Done);
            Part(client, who, request.ReadUInt32());
        });
        server.OnPlayer(CommunityProtocol.LetterList, static (client, who, _) => client.Send(List(who.Known)));
        server.OnPlayer(CommunityProtocol.LetterRead, Read);
        server.OnPlayer(CommunityProtocol.LetterSend, (client, who, request) =>
        {
            // The tuple is evaluated from left to right, so the name is read before the text, as
            // the request has them.
            var (receiver, text) = (request.ReadAscii(), ReadText(request));
            Reply(client, CommunityProtocol.LetterSendResponse, Deliver(who, receiver, text));
            if (neighbour.Is(receiver))
                village.After(Thinks, client, () => neighbour.WriteTo(client));
        });
        server.OnPlayer(CommunityProtocol.LetterSendMany, SendMany);
        server.OnPlayer(CommunityProtocol.LetterDelete, static (client, who, request) =>
        {
            var place = request.ReadUInt8();
            // Later letters move up by one: once place 2 is gone, what was at 3 is at 2. A place
            // past the end removes nothing and is still answered with Done.
            if (place < who.Known.Letters.Count)
                who.Known.Letters.RemoveAt(place);
            client.Send(CommunityProtocol.LetterDeleteResponse, Done, place);
        });
        server.OnPlayer(CommunityProtocol.Block, static (client, who, request) =>
        {
            const byte listed = 1;

            var (operation, name) = (request.ReadUInt8(), request.ReadAscii());
            // Whatever isn't an add counts as a removal, and removing a name that isn't there
            // changes nothing. Only a second add of the same name gets the short answer with
            // listed and no name.
            if (operation != CommunityProtocol.BlockAdd)
                who.Known.Blocked.Remove(name);
            else if (!who.Known.Blocked.Add(name))
            {
                client.Send(CommunityProtocol.BlockResponse, operation, listed);
                return;
            }
            var answer = new Packet(CommunityProtocol.BlockResponse);
            answer.WriteUInt8Array([operation, 0]);
            answer.WriteAscii(name);
            client.Send(answer);
        });
    }

    /// <summary>Tells somebody who comes which friends he has, and who of them plays.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var packet = new Packet(CommunityProtocol.FriendList);
        packet.WriteUInt8(who.Known.Friends.Count);
        foreach (var (name, (id, body)) in who.Known.Friends)
        {
            packet.WriteUInt32(id);
            packet.WriteAscii(name);
            packet.WriteUInt32(body);
            // True means that he is away, the same sense as the 1 that TellFriends sends.
            packet.WriteUInt8(village.Find(name) == null);
        }
        client.Send(packet);
    }

    /// <summary>Tells whoever has him as a friend that he has come or gone.</summary>
    public static void TellFriends(Village village, PracticeCharacter friend, bool online)
    {
        // Friendships are looked up in the lists of those who play, and each is told the id that
        // his own list holds for the friend.
        foreach (var client in village.Players())
            if (client.Character!.Known.Friends.TryGetValue(friend.Name, out var known))
            {
                var notice = new Packet(CommunityProtocol.Notice);
                notice.WriteUInt8((byte)CommunityNoticeKind.FriendState);
                notice.WriteUInt32(known.Id);
                notice.WriteUInt8(online ? 0 : 1);
                client.Send(notice);
            }
    }

    /// <summary>Puts a letter into somebody's box and tells him.</summary>
    public static ushort Deliver(Village village, string from, PracticeCharacter to, byte[] text)
    {
        // A full box refuses before anything is stored, so neither notice goes out.
        if (to.Known.Letters.Count >= CommunityProtocol.MaxEntries)
            return FullBox;
        var letter = to.Known.Receive(from, text);
        var notice = new Packet(CommunityProtocol.Notice);
        notice.WriteUInt8((byte)CommunityNoticeKind.Letter);
        notice.WriteAscii(from);
        notice.WriteUInt32(letter.Id);
        notice.WriteUInt32(letter.PackedTime);
        // Its sign is small, and whoever has his letters open gets none.
        var line = new Packet(CommunityProtocol.Notice);
        line.WriteUInt8Array([(byte)CommunityNoticeKind.LetterUnknown, 0]);
        // Null if he isn't playing; the letter is in his box already and only the notices fall
        // away.
        var client = village.ClientOf(to);
        client?.Send(notice);
        client?.Send(line);
        return 0;
    }

    /// <summary>
    /// Looks among those in the village first, then in the accounts. A friend or guild member found
    /// in neither gives 0 though nothing is stored, so the sender sees success; any other name
    /// gives UnknownUser.
    /// </summary>
    ushort Deliver(PracticeCharacter from, string receiver, byte[] text) =>
        // Those who don't play now get letters, too.
        (village.Find(receiver) ?? accounts.Find(receiver)) is { } to ? Deliver(village, from.Name, to, text)
        // Friends and guild members who never play have no letter box, but a name.
        : from.Known.Friends.ContainsKey(receiver) || IsOfGuild(from, receiver) ? (ushort)0 : UnknownUser;

    /// <summary>Whether somebody belongs to his guild, or leads one that is in a union with it.</summary>
    bool IsOfGuild(PracticeCharacter who, string name) =>
        guilds.GuildOf(who) is { } guild && (guild.Find(name) != null || guild.Union.Exists(other => other.MasterName == name));

    void Invite(ServerClient client, PracticeCharacter who, Packet request)
    {
        var name = request.ReadAscii();
        // The checks run in this order, so a name that the village doesn't find is reported as
        // unknown even if it is already a friend's. When a player is asked, the asker gets no
        // response yet: Decide sends it once the answer is there.
        if (village.Find(name) is not { } other)
            Reply(client, CommunityProtocol.FriendInviteResponse, UnknownUser);
        else if (who.Known.Friends.ContainsKey(name))
            Reply(client, CommunityProtocol.FriendInviteResponse, AlreadyFriend);
        else if (who.Known.Friends.Count >= CommunityProtocol.MaxEntries)
            Reply(client, CommunityProtocol.FriendInviteResponse, FullList);
        else if (village.ClientOf(other) is { } player)
            player.Send(Asks(who, other));
        else
            village.After(Thinks, client, () =>
            {
                // Whether the neighbour refuses is looked up when the wait is over, not when the
                // invitation came.
                client.Send(Notices.Whispers(other, neighbour.Refuses ? "Friends? That is kind, but no." : $"Friends? Gladly, {who.Name}."));
                Decide(who, other, !neighbour.Refuses);
            });
    }

    void Answer(ServerClient client, PracticeCharacter who, Packet request)
    {
        var asker = request.ReadUInt32();
        // Read only to reach the yes-or-no byte behind it.
        request.ReadUInt32();
        // If the asker is no longer among the village's people, the answer is dropped without a
        // word.
        if (village.People.FirstOrDefault(one => one.Record == asker) is { } other)
            Decide(other, who, request.ReadUInt8() != 0);
    }

    void Decide(PracticeCharacter asker, PracticeCharacter asked, bool agreed)
    {
        // May be null if the asker has left or has no client; an agreed friendship is entered all
        // the same.
        var client = village.ClientOf(asker);
        if (!agreed)
        {
            // Built by hand because this refusal carries a reason and a name after the code, which
            // Reply has no room for.
            var refusal = new Packet(CommunityProtocol.FriendInviteResponse);
            refusal.WriteUInt8(Refused);
            refusal.WriteUInt16(CommunityProtocol.ErrorRefused);
            refusal.WriteUInt8(Reason);
            refusal.WriteAscii(asked.Name);
            client?.Send(refusal);
            return;
        }
        client?.Send(CommunityProtocol.FriendInviteResponse, Done);
        // One pass for each side: first the asker gets the asked as a friend, then the other way
        // round. Setting by name replaces an older entry, so agreeing twice makes no duplicate.
        foreach (var (one, friend) in new[] { (asker, asked), (asked, asker) })
        {
            one.Known.Friends[friend.Name] = (friend.Record, friend.Body);
            var notice = new Packet(CommunityProtocol.Notice);
            notice.WriteUInt8((byte)CommunityNoticeKind.FriendAdded);
            notice.WriteUInt32(friend.Record);
            notice.WriteAscii(friend.Name);
            notice.WriteUInt32(friend.Body);
            village.ClientOf(one)?.Send(notice);
        }
    }

    /// <summary>He and a friend are friends no more, whoever wished it.</summary>
    public static void Part(ServerClient client, PracticeCharacter who, uint id)
    {
        // The list is keyed by name but the request brings an id, so the values are searched.
        // ToList finishes that search before anything is removed.
        foreach (var (name, _) in who.Known.Friends.Where(friend => friend.Value.Id == id).ToList())
            who.Known.Friends.Remove(name);
        var notice = new Packet(CommunityProtocol.Notice);
        notice.WriteUInt8((byte)CommunityNoticeKind.FriendDeleted);
        notice.WriteUInt32(id);
        client.Send(notice);
    }

    static void Read(ServerClient client, PracticeCharacter who, Packet request)
    {
        var place = request.ReadUInt8();
        // Places count from 0, so a place equal to the count is already outside, and an empty box
        // refuses each one.
        if (place >= who.Known.Letters.Count)
        {
            Reply(client, CommunityProtocol.LetterReadResponse, UnknownUser);
            return;
        }
        var letter = who.Known.Letters[place];
        // Marked before the answer is built; the next List shows it as read.
        letter.Read = true;
        var answer = new Packet(CommunityProtocol.LetterReadResponse);
        answer.WriteUInt8Array([Done, place]);
        answer.WriteUInt16(letter.Text.Length);
        answer.WriteUInt8Array(letter.Text);
        client.Send(answer);
    }

    void SendMany(ServerClient client, PracticeCharacter who, Packet request)
    {
        request.ReadUInt8(); // guild or union
        // The inner read comes first: one byte says how many names follow.
        var receivers = request.ReadAsciiArray(request.ReadUInt8());
        var text = ReadText(request);
        // ToList matters: Deliver runs inside the query, so without it the count and the loop
        // below would each send the letters again. Only failures are kept.
        var failed = receivers.Select(name => (Name: name, Error: Deliver(who, name, text))).Where(static each => each.Error != 0).ToList();
        var answer = new Packet(CommunityProtocol.LetterSendManyResponse);
        // Done stands even if some or all letters failed; the count and the names with their codes
        // tell which.
        answer.WriteUInt8Array([Done, (byte)failed.Count]);
        foreach (var (name, error) in failed)
        {
            answer.WriteAscii(name);
            answer.WriteUInt16(error);
        }
        client.Send(answer);
    }

    static Packet List(Acquaintances known)
    {
        var answer = new Packet(CommunityProtocol.LetterListResponse);
        // The letters follow in box order, and their position here is the place that Read and
        // delete expect.
        answer.WriteUInt8Array([Done, (byte)known.Letters.Count]);
        foreach (var letter in known.Letters)
        {
            answer.WriteAscii(letter.Sender);
            answer.WriteUInt32(letter.Id);
            answer.WriteUInt32(letter.PackedTime);
            answer.WriteUInt8(letter.Read);
        }
        return answer;
    }

    /// <summary>One player asks another to be friends.</summary>
    public static Packet Asks(PracticeCharacter asker, PracticeCharacter asked)
    {
        var packet = new Packet(CommunityProtocol.FriendInvite);
        packet.WriteUInt32(asker.Record);
        packet.WriteUInt32(asked.Record);
        packet.WriteAscii(asker.Name);
        return packet;
    }

    /// <summary>
    /// The 16-bit length is read first, then that many bytes; the text stays raw and is never
    /// decoded here.
    /// </summary>
    static byte[] ReadText(Packet request) => request.ReadUInt8Array(request.ReadUInt16());

    /// <summary>
    /// Zero becomes a plain Done. Other codes follow Refused with the low byte first: 0x640D goes
    /// out as 0D, then 64.
    /// </summary>
    static void Reply(ServerClient client, ushort opcode, ushort error)
    {
        if (error == 0)
            client.Send(opcode, Done);
        else
            client.Send(opcode, Refused, (byte)error, (byte)(error >> 8));
    }
}

using System.Buffers.Binary;
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Tells of requests whom or what they hit now. They name places and numbers; which of two alike is there, only the servers
/// know. Whoever watches a game compares it with what its player meant.
/// </summary>
public sealed class Aims
{
    const byte Begin = 1, Attack = 1, Drop = 7, Sell = 9;

    readonly Village village;
    readonly PartyAnswers parties;
    readonly GuildAnswers guilds;

    internal Aims(Village village, PartyAnswers parties, GuildAnswers guilds) => (this.village, this.parties, this.guilds) = (village, parties, guilds);

    /// <summary>The requests that players make for somebody or something that they see, and can't take back.</summary>
    public static bool Counts(ushort opcode) => opcode is InventoryProtocol.MoveRequest or InventoryProtocol.UseRequest or HotkeyProtocol.SaveRequest
        or PartyProtocol.KickRequest or CosProtocol.UnsummonRequest or CosProtocol.TerminateRequest or ActionProtocol.ActionRequest
        or GuildProtocol.PermissionsRequest or CommunityProtocol.LetterDelete or CommunityProtocol.FriendDelete;

    internal Aim[] Of(PracticeCharacter who, Packet request)
    {
        var body = request.GetBytes();
        return request.Opcode switch
        {
            InventoryProtocol.MoveRequest => body is [InventoryProtocol.OpMove or StorageProtocol.OpPut or Drop or Sell, var place, ..] ? Thing(place) : [],
            InventoryProtocol.UseRequest => body is [var place, ..] ? Thing(place) : [],
            PartyProtocol.KickRequest => parties.Of(who) is { } party && party.Leader == who && party.Members.Find(member => member.Id == Number(0)) is { } member ? [Person(member.Name)] : [],
            CosProtocol.UnsummonRequest or CosProtocol.TerminateRequest => Pet(),
            ActionProtocol.ActionRequest => body is [Begin, Attack, _, ..] && village.Find(Number(3)) is PracticeCharacter foe ? [Person(foe.Name)] : [],
            GuildProtocol.PermissionsRequest => guilds.GuildOf(who) is { } guild
                ? [.. guild.Members.Where(member => Enumerable.Range(0, body[0]).Any(i => Number(1 + 8 * i) == member.Id && Number(5 + 8 * i) != member.Permissions)).Select(static member => Person(member.Name))]
                : [],
            CommunityProtocol.LetterDelete => body[0] < who.Known.Letters.Count ? [new(AimKind.Letter, who.Known.Letters[body[0]].Sender)] : [],
            CommunityProtocol.FriendDelete => [.. who.Known.Friends.Where(friend => friend.Value.Id == Number(0)).Select(static friend => Person(friend.Key))],
            _ => [],
        };

        uint Number(int at) => BinaryPrimitives.ReadUInt32LittleEndian(body.AsSpan(at));
        Aim[] Thing(byte place) => who.Belongings.Places.TryGetValue(place, out var goods) ? [goods.ToAim()] : [];
        Aim[] Pet() => village.Find(Number(0)) is Companion pet && pet.Owner == who ? [PetOf(pet.Body, $"the {pet.GetType().Name}")] : [];
    }

    public static Aim Person(string name) => new(AimKind.Person, name);

    /// <summary>Nobody has two of a kind around him.</summary>
    public static Aim PetOf(uint body, string looks) => new(AimKind.Pet, $"{body}", looks);
}

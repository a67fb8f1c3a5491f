using KestravaSecurityApi;
using ZyrMobile.Net;
using static ZyrMobile.Net.AccountLockProtocol;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Keeps whether somebody has locked his account, and the password that opens it again. Until then nobody can carry off
/// what is his: he neither trades nor moves or uses his things.
/// </summary>
sealed class AccountLockAnswers : ISubject
{
    const byte Refused = 2;
    const ushort Blocked = 0x1834;

    // An answer's opcode stands so far behind its request's.
    const ushort Answers = 0x4000;

    static readonly HashSet<ushort> closed =
    [
        InventoryProtocol.MoveRequest, InventoryProtocol.UseRequest, ExchangeProtocol.Request, StallProtocol.OpenRequest, StallProtocol.BuyRequest,
        ConsignmentProtocol.BuyRequest, ConsignmentProtocol.RegisterRequest, ConsignmentProtocol.CancelRequest, ConsignmentProtocol.SettleRequest,
    ];

    readonly Dictionary<PracticeAccount, (string? Password, bool IsLocked)> locks = [];

    public void AddTo(PacketServer server) => server.OnPlayer(RequestOpcode, (client, who, request) =>
    {
        var account = client.Account!;
        var (password, isLocked) = locks.GetValueOrDefault(account);
        switch (request.ReadUInt8())
        {
            case ActionCreate when password == null:
                locks[account] = (request.ReadAscii(), false);
                break;
            case ActionUnlock when isLocked && request.ReadAscii() == password:
                locks[account] = (password, false);
                break;
            case ActionLock when password != null:
                locks[account] = (password, true);
                break;
            case ActionChange when !isLocked && request.ReadAscii() == password:
                locks[account] = (request.ReadAscii(), false);
                break;
            default:
                client.Send(Notices.Announces(NoMatchText));
                break;
        }
        Welcome(client, who);
    });

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var (password, isLocked) = locks.GetValueOrDefault(client.Account!);
        client.Send(StateOpcode, StateFull, password != null ? (byte)1 : (byte)0, isLocked ? (byte)1 : (byte)0, 0, DefaultMin, DefaultMax);
    }

    /// <summary>Refuses what a locked account may not do.</summary>
    /// <returns>False for everything else.</returns>
    public bool Refuses(ServerClient client, Packet request)
    {
        if (client is not { Character: not null, Account: { } account } || !closed.Contains(request.Opcode) || !locks.GetValueOrDefault(account).IsLocked)
            return false;
        client.Send((ushort)(request.Opcode + Answers), Refused, (byte)(Blocked & 0xFF), (byte)(Blocked >> 8));
        client.Send(Notices.Announces(RestrictionText));
        return true;
    }
}

using static ZyrMobile.Net.AccountLockProtocol;

namespace ZyrMobile.Practice.Servers;

/// <summary>Keeps whether somebody has locked his account, and the password that opens it again.</summary>
sealed class AccountLockAnswers
{
    readonly Dictionary<PracticeCharacter, (string? Password, bool IsLocked)> locks = [];

    public void AddTo(PacketServer server) => server.OnPlayer(RequestOpcode, (client, who, request) =>
    {
        var (password, isLocked) = locks.GetValueOrDefault(who);
        switch (request.ReadUInt8())
        {
            case ActionCreate when password == null:
                locks[who] = (request.ReadAscii(), false);
                break;
            case ActionUnlock when isLocked && request.ReadAscii() == password:
                locks[who] = (password, false);
                break;
            case ActionLock when password != null:
                locks[who] = (password, true);
                break;
            case ActionChange when !isLocked && request.ReadAscii() == password:
                locks[who] = (request.ReadAscii(), false);
                break;
        }
        Welcome(client, who);
    });

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var (password, isLocked) = locks.GetValueOrDefault(who);
        client.Send(StateOpcode, StateFull, password != null ? (byte)1 : (byte)0, isLocked ? (byte)1 : (byte)0, 0, DefaultMin, DefaultMax);
    }
}

using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

/// <summary>The second code of an account, which both servers ask for in the same words.</summary>
static class Passcodes
{
    public const ushort Opcode = 0xAABD;
    public const byte Window = 0, ModeCreate = 0, ModeUnlock = 1, ModeChange = 2;

    const byte Create = 0, Unlock = 1, Change = 2;
    const byte Result = 1, Created = 1, Unlocked = 2, Changed = 3, Invalid = 1, Wrong = 2, NotChanged = 3;

    public static byte[] Answer(PracticeAccount account, Packet request)
    {
        var action = request.ReadUInt8();
        var code = request.ReadAscii();
        switch (action)
        {
            case Create when account.Passcode is null && code.Length == 6:
                account.Passcode = code;
                return [Result, 1, Created, 0, 0];
            case Unlock when code == account.Passcode:
                account.Unlocked = true;
                return [Result, 1, Unlocked, 0, 0];
            case Unlock:
                return [Result, 0, Wrong, 1, 5];
            case Change when code == account.Passcode:
                account.Passcode = request.ReadAscii();
                return [Result, 1, Changed, 0, 0];
            default:
                return [Result, 0, action == Change ? NotChanged : Invalid, 0, 0];
        }
    }
}

using KestravaSecurityApi;

namespace ZyrMobile.Net;

public static partial class ExchangeProtocol
{
    /// <summary>What the server would answer to the use of an item that it refuses.</summary>
    public static Packet UseRefusedAnswer(ushort code)
    {
        const byte refused = 2;
        var answer = new Packet(InventoryProtocol.UseResponse);
        answer.WriteUInt8(refused);
        answer.WriteUInt16(code);
        answer.Lock();
        return answer;
    }
}

using KestravaSecurityApi;

namespace ZyrMobile.Net;

// How the player's safe trade goes on.
public static partial class SystemLines
{
    public const ushort SafeTrade = 0x34D5;

    /// <param name="hasBegun">The NPC who runs it has told that the player's safe trade is under way, and how far.</param>
    public static bool ReadSafeTrade(Packet packet, NoticeTexts texts, List<NoticeLine> lines, bool hasBegun) => NoticeProtocol.Guard(lines, () =>
    {
        const byte refused = 0, state = 1, tooMany = 65, progress = 80;

        switch (packet.ReadUInt8())
        {
            case refused when packet.ReadUInt8() == tooMany:
                NoticeProtocol.Sys(lines, texts.T("UIIT_MSG_SAFETRADE_NUMBER_ERR_LIMIT"));
                break;
            case state:
                var (kind, done, allowed) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8());
                if (kind == progress && !hasBegun)
                    NoticeProtocol.Bar(lines, texts.Fill("UIIT_MSG_SAFETRADE_PROGRESS", done, allowed));
                break;
        }
    });

    /// <summary>Whether the player is on a safe trade now; null when that doesn't change.</summary>
    public static bool? SafeTradeRuns(Packet packet) => packet.RemainingRead() == 0 ? null : packet.ReadUInt8() switch
    {
        1 => true,
        0 when packet.RemainingRead() > 0 => false,
        _ => null,
    };
}

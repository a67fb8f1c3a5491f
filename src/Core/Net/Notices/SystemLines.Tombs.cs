using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Who may enter tombs, and the points for it.
public static partial class SystemLines
{
    /// <summary>The player may not enter a tomb of this difficulty.</summary>
    /// <param name="worldCode">The code name of a world by its number.</param>
    public static bool ReadTombRefusal(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Func<ushort, string?> worldCode) =>
        packet.RemainingRead() >= 2 * sizeof(ushort) && packet.ReadUInt16() == NoticeProtocol.TombRefuses && NoticeProtocol.Guard(lines, () =>
        {
            var zone = worldCode(packet.ReadUInt16()) switch
            {
                "INS_PHARAOH_NOVICE" => "SN_ZONE_21836_10",
                "INS_PHARAOH_EXPERT" => "SN_ZONE_21836_11",
                "INS_PHARAOH_MASTER" => "SN_ZONE_21836_12",
                _ => null,
            };
            if (zone != null)
                NoticeProtocol.Sys(lines, texts.Fill("UIIT_MSG_EGYPT_TOMB_ENTRANCE_CONDITION_ERROR_04", texts.T(zone)));
        });

    /// <summary>The player has points for tombs again.</summary>
    public static bool ReadApPoints(Packet packet, NoticeTexts texts, List<NoticeLine> lines)
    {
        const byte tombPoints = 16;

        if (packet.RemainingRead() < 1 + sizeof(uint) || packet.ReadUInt8() != tombPoints)
            return false;
        NoticeProtocol.Sys(lines, texts.Fill("UIIT_STT_EGYPT_AP_POINT_RECOVER_RESULT", packet.ReadUInt32()));
        return true;
    }
}

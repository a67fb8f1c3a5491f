using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Buffs that a guardian gives his academy.
public static partial class SystemLines
{
    public const ushort AcademyBuffTime = 0x3C82, AcademyBuff = 0xB483;

    public static bool ReadAcademyBuffTime(Packet packet, NoticeTexts texts, List<NoticeLine> lines) => NoticeProtocol.Guard(lines, () =>
    {
        const byte savedTimeOver = 7;

        if (packet.ReadUInt8() == savedTimeOver)
            NoticeProtocol.Sys(lines, texts.T("UIIT_CTL_TC_SAVE_BUFF_TIME_OVER"));
    });

    /// <summary>Who in the player's academy got a buff from his guardian.</summary>
    public static bool ReadAcademyBuff(Packet packet, NoticeTexts texts, List<NoticeLine> lines, Academy? academy) => NoticeProtocol.Guard(lines, () =>
    {
        const byte given = 0, refused = 2;

        switch (packet.ReadUInt8())
        {
            case given:
                for (var left = packet.ReadUInt8(); left > 0; left--)
                {
                    packet.ReadUInt32();
                    var member = packet.ReadUInt32();
                    packet.ReadUInt32();
                    if (academy is { Exists: true } && academy.Find(member) is { } who && who.Name != academy.GuardianName)
                        NoticeProtocol.Sys(lines, texts.Fill("UIIT_MSG_TC_RECIEVE_BUFF", who.Name));
                }
                break;
            case refused:
                NoticeProtocol.Sys(lines, texts.T("UIIT_MSG_TC_PASS_ERROR"));
                break;
        }
    });
}

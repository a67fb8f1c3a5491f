/*
 * Tells the player that chat or trade is blocked and until when, with the same text on a banner
 * and among the system lines. The end time comes packed in 32 bits, which Part takes to pieces.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What a game master forbids somebody.
public static partial class NoticeProtocol
{
    /// <summary>The player may not trade or chat until a time.</summary>
    public static bool ReadGmPunishment(Packet packet, NoticeTexts texts, List<NoticeLine> lines) => Guard(lines, () =>
    {
        const byte chat = 0, trade = 1;
        const int noon = 12;

        var (kind, until) = (packet.ReadUInt8(), packet.ReadUInt32());
        if (kind > trade)
            return;
        var hour = Part(15, 5);
        // The hour is shown on a twelve-hour clock: 15 becomes 3 with the afternoon word, and 12
        // stays 12.
        var text = texts.Fill(kind == chat ? "UIIT_MSG_GM_PUNISHMENT_CHAT_BLOCK" : "UIIT_MSG_GM_PUNISHMENT_TRADE_BLOCK",
            2000 + Part(0, 6), Part(6, 4), Part(10, 5), texts.T(hour < noon ? "UIIT_STT_LETTER_FORENOON" : "UIIT_STT_LETTER_AFTEMOON"),
            hour > noon ? hour - noon : hour, Part(20, 6));
        Bar(lines, text);
        Sys(lines, text, SystemLineKind.Game);

        // Shifts the field down to bit 0 and masks the rest: 5 bits give the mask 31.
        int Part(int from, int bits) => (int)(until >> from) & (1 << bits) - 1;
    });
}

using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Stolen goods at a reduced price. Who bought some and left must wait before he may buy more.</summary>
public static class BargainGoods
{
    public const ushort StateOpcode = ItemReuseDelays.WarpState;
    public const byte StateKind = 7;

    /// <summary>Length of the whole wait.</summary>
    public const int BoardSeconds = 600;

    /// <summary>The server's notice that ends the sale.</summary>
    public const ushort NoticeOpcode = 0x300C, NoticeSellEnd = 0x0C0A;

    public const string QuestionKey = "UIIT_MSG_SPECIALTY_TRADESHOP_WINDOW", RefusalKey = "UIIT_MSG_SPECIALTY_ERR_TRADESHOP";
    public const string IconKey = "UIIT_STT_ICON_SPECIALITY_TIME", Icon = @"icon\etc\icon_trade_timer.ddj";

    /// <summary>Kind of the line that tells why nothing was bought.</summary>
    public const byte RefusalType = 5;

    /// <summary>The wait's number among the countdowns of the buff board.</summary>
    public const byte BoardKind = 6;

    public enum CloseStep { Close, Ask, Nothing }

    public static bool TryReadTime(Packet packet, out uint seconds)
    {
        seconds = 0;
        if (packet.RemainingRead() < sizeof(byte) + sizeof(int) || packet.ReadUInt8() != StateKind || packet.ReadInt32() is not (> 0 and var left))
            return false;
        seconds = (uint)left;
        return true;
    }

    public static bool RefusesBuy(bool timeRuns, bool buying, bool listsBargain) => timeRuns && buying && listsBargain;

    /// <summary>What follows when the player closes the store.</summary>
    /// <param name="boughtHere">Into his transport, on this visit.</param>
    public static CloseStep OnStoreClose(bool hasTransport, bool listsBargain, bool showsBanditGoods, bool boughtHere, bool timeRuns,
        bool specialtyLocked, bool otherPath) =>
        !(hasTransport && listsBargain && showsBanditGoods && boughtHere && !timeRuns) ? CloseStep.Close
        : specialtyLocked && !otherPath ? CloseStep.Ask
        : CloseStep.Nothing;

    public static string TooltipText(long msLeft, Func<string, string?>? text)
    {
        const long minute = 60_000;

        var (title, second) = (T(text, IconKey, "Repurchase Time For Bargain Goods"), T(text, "PARAM_SECOND", "Second"));
        var seconds = msLeft / 1000 % 60;
        return msLeft < minute ? $"{title}: {seconds}{second}" : $"{title}: {msLeft / minute}{T(text, "PARAM_MINUTE", "Minute")} {seconds}{second}";
    }

    static string T(Func<string, string?>? text, string key, string fallback) => text?.Invoke(key) is { Length: > 0 } found ? found : fallback;
}

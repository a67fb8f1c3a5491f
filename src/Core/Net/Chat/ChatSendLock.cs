using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Holds the player's lines back for a while after too many of them, or when the server wants it. Times are milliseconds.</summary>
public sealed class ChatSendLock
{
    public const ushort ServerBlockOpcode = 0x302D;
    public const int RateBlockSeconds = 10, TickMs = 1000;

    /// <summary>Type of the system message that refuses a line.</summary>
    public const byte RefusedType = SystemLineKind.Plain;

    // As many lines in less time are too many.
    const int Few = 4, FewMs = 4000, Many = 6, ManyMs = 10000;

    readonly long[] times = new long[Many];
    int count;
    long nextTick;

    public enum Step { None, Show, End }

    public bool Allowed { get; private set; } = true;

    /// <summary>What the countdown shows next.</summary>
    public int Seconds { get; private set; }
    public bool Running { get; private set; }

    /// <summary>What the countdown shows; −1 while there is none.</summary>
    public int Shown { get; private set; } = -1;

    public static bool TryReadServerBlock(Packet? packet, out byte seconds)
    {
        seconds = 0;
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        seconds = packet.ReadUInt8();
        return true;
    }

    public void Block(int seconds, long nowMs) => (Allowed, Running, Seconds, nextTick) = (false, true, seconds, nowMs + TickMs);

    /// <summary>Counts a line that everybody around is to hear.</summary>
    /// <returns>True when it is one too many; it must not go out then.</returns>
    public bool NoteAllChat(long nowMs)
    {
        times.AsSpan(..^1).CopyTo(times.AsSpan(1));
        times[0] = nowMs;
        count = Math.Min(count + 1, Many);
        if (!(count >= Few && nowMs - times[Few - 1] < FewMs || count >= Many && nowMs - times[Many - 1] < ManyMs))
            return false;
        Block(RateBlockSeconds, nowMs);
        return true;
    }

    /// <summary>Once a frame. The lock ends a second after it showed 0.</summary>
    public Step Tick(long nowMs)
    {
        if (!Running || nowMs < nextTick)
            return Step.None;
        nextTick = Math.Max(nextTick, nowMs - TickMs) + TickMs;
        if (Seconds < 0)
        {
            (Running, Allowed, Shown) = (false, true, -1);
            return Step.End;
        }
        Shown = Seconds--;
        return Step.Show;
    }

    /// <param name="texts">Gives the game's texts by their keys.</param>
    public static string LabelFor(int seconds, Func<string, string?>? texts) =>
        GameTextFormat.Fill(HudRules.T(texts, "UIIT_STT_CANT_CHATTING", "Chat Restricted: %d seconds"), [seconds]);

    public static string RefusedText(Func<string, string?>? texts) => HudRules.T(texts, "UIIT_MSG_CANT_CHATTING", "Chat is Restricted.");
}

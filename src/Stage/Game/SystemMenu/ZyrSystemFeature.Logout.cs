using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.SystemMenu;

// Leaving the world: the server counts some seconds before it lets go.
public sealed partial class ZyrSystemFeature
{
    readonly LogoutCountdown countdown = new();

    /// <summary>The last second is over, and the server has yet to let him go.</summary>
    readonly AwaitedAnswer release = new(patience: 10);

    /// <summary>The kind of leave that the server has agreed to, however late it lets him go; 0 for none.</summary>
    byte agreed;

    /// <summary>Seconds until the player has left; the largest number while he stays.</summary>
    public static int LogoutSeconds => current?.countdown.Seconds ?? int.MaxValue;

    /// <summary>The player has asked to leave, and the server counts.</summary>
    public static bool IsLeaving => current?.countdown.IsLeaving == true;

    public override void Tick(float deltaTime)
    {
        if (countdown.Tick(Clock.DeltaMs) is > 0 and var seconds)
            TellRemaining(seconds);
        if (release.IsOverdue)
            EndCountdown();
        else if (countdown is { Kind: not 0, Running: false })
            release.Asked();
    }

    void EndCountdown()
    {
        countdown.Reset();
        release.Answered();
    }

    void LeaveToTitle() => AskToLeave(LogoutProtocol.KindRestart);
    void LeaveGame() => AskToLeave(LogoutProtocol.KindExit);

    void AskToLeave(byte kind)
    {
        if (kind == LogoutProtocol.KindRestart)
            ZyrGameGuideFeature.SetDiedMode(false);
        World.Send(LogoutProtocol.Leave(kind));
    }

    void OnAnswer(Packet packet)
    {
        if (!LogoutProtocol.ReadResponse(packet, out var seconds, out var kind, out var error))
        {
            TellRefusal("logout", error);
            return;
        }
        EndCountdown();
        countdown.Start(kind, seconds);
        agreed = kind;
        TellRemaining(seconds);
    }

    void OnCancelAnswer(Packet packet)
    {
        if (!LogoutProtocol.ReadCancelResponse(packet, out var error))
        {
            TellRefusal("logout cancel", error);
            return;
        }
        EndCountdown();
        agreed = 0;
        Tell(World.Text(LogoutProtocol.CancelledKey, LogoutCountdown.CancelledText));
    }

    void OnDone()
    {
        var kind = agreed;
        EndCountdown();
        agreed = 0;
        if (kind == LogoutProtocol.KindExit && ZyrApp.CanQuit)
            ZyrApp.Quit();
        else if (kind != 0)
            World.LeaveToTitle();
    }

    // Who walks on wants to stay.
    void OnMoveSent()
    {
        if (countdown.Kind != 0)
            World.Send(LogoutProtocol.Cancel());
    }

    void TellRemaining(int seconds) =>
        Tell(World.Text(LogoutProtocol.RemainKey, LogoutCountdown.RemainText)?.Replace("%d", $"{seconds}", StringComparison.Ordinal));

    void TellRefusal(string what, ushort error)
    {
        ZyrErrorLog.Refusal(what, error);
        if (LogoutProtocol.ErrorKey(error, out var alsoSystemLine) is not { } key || World.Text(key, "") is not { Length: > 0 } text)
            return;
        World.Warn(text);
        if (alsoSystemLine)
            World.Notice(text);
    }

    void Tell(string? text)
    {
        World.Warn(text);
        World.Notice(text);
    }
}

using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Notices that the server sends beside the game's own.</summary>
public sealed class ZyrBrenxNoticesFeature : WorldFeature
{
    static double? kickNoticeAt;

    /// <summary>Since the server last said that it puts the player out; negative when it never did. It outlives the world.</summary>
    public static double SecondsSinceKickNotice => kickNoticeAt is { } at ? Clock.Real - at : -1;

    protected override void Attached() => Observe(CodeNotification.Opcode, OnCodedNotice);

    static void OnCodedNotice(Packet packet)
    {
        if (CodeNotification.TryReadCode(packet, out var code) && ReloginRules.IsKickNotice(code))
            kickNoticeAt = Clock.Real;
    }
}

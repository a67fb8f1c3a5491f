using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Notices that the server sends beside the game's own.</summary>
/// <param name="notifications">Shows them.</param>
/// <param name="settings">Knows which of them the player wants.</param>
public sealed class ZyrBrenxNoticesFeature(Func<ZyrTextNotificationFeature?> notifications, Func<ZyrGameSettingsFeature?> settings) : WorldFeature
{
    static double? kickNoticeAt;

    /// <summary>Since the server last said that it puts the player out; negative when it never did. It outlives the world.</summary>
    public static double SecondsSinceKickNotice => kickNoticeAt is { } at ? Clock.Real - at : -1;

    protected override void Attached() => Observe(CodeNotification.Opcode, OnCodedNotice);

    void OnCodedNotice(Packet packet)
    {
        if (CodeNotification.TryReadCode(packet, out var code) && ReloginRules.IsKickNotice(code))
            kickNoticeAt = Clock.Real;
        packet.SeekRead(0, SeekOrigin.Begin);
        if (!CodeNotification.TryRead(packet, out var notice) ||
            CodeNotification.Silenced(notice.Code, Wants(ZyrGameSettingsFeature.IgnoreNotices), Wants(ZyrGameSettingsFeature.CriticalNotices)))
            return;
        if (CodeNotification.Text(notice, key => World.Text(key, ""), out var error) is { Length: > 0 } text)
            notifications()?.Show(TextNotification.Make(text, notice.AlertType, notice.ChatBoxType, notice.SystemBox, notice.Color));
        else if (error != null)
            Log.Warning($"[ZyrMobile] a notice could not be worded: {error} ({notice.Code})");

        bool Wants(int setting) => settings()?.PageOn(setting) != false;
    }
}

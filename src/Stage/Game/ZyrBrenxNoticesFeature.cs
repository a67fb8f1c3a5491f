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

    protected override void Attached()
    {
        Observe(CodeNotification.Opcode, OnCodedNotice);
        On(AlchemyPlusNotice.Opcode, OnPlusRaised);
        On(SoxFoundNotice.Opcode, OnSealedItemFound);
        On(OnlinePlayers.Opcode, packet => World.SystemLine(OnlinePlayers.Text(packet, Lookup), OnlinePlayers.LineType));
        On(ChatProtocol.ClearOrder, _ => World.ClearChat());
    }

    string? Lookup(string key) => World.Text(key, "");

    void OnPlusRaised(Packet packet)
    {
        if (World.Data is not { } data || !AlchemyPlusNotice.TryRead(packet, out var notice) || TextNotification.ReadChatItem(notice.Record, data) is not { } item
            || data.Items?.Get(item.RefItemId) is not { } row
            || AlchemyPlusNotice.Text(notice, BrenxText.Row(Lookup, row.NameStrId, row.NameStrId), Lookup) is not { Length: > 0 } text)
            return;
        var shown = TextNotification.Make(text, notice.AlertType, notice.ChatBoxType, notice.SystemBox, notice.Color);
        // The line in the chat leads to the item.
        if (shown.ChatBoxType != 0)
            World.ChatLine(shown.ChatBoxType, text, shown.ChatArgb, notifications()?.AddChatLink(item) ?? 0);
        notifications()?.Show(shown with { ChatBoxType = 0 });
    }

    void OnSealedItemFound(Packet packet)
    {
        var found = SoxFoundNotice.Handle(packet, World.Data, Lookup);
        if (found.Result == SoxFoundNotice.Result.Notice)
            notifications()?.Show(TextNotification.Make(found.Text, found.AlertType, found.ChatBoxType, found.SystemBox, found.Color));
        else
            World.SystemLine(found.Error, SoxFoundNotice.ErrorType);
    }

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
            Log.Warning($"[ZyrMobile] An error occurred while parsing a notification packet: {error} ({notice.Code})");

        bool Wants(int setting) => settings()?.PageOn(setting) != false;
    }
}

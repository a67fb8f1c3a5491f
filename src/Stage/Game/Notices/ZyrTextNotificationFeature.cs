using KestravaSecurityApi;
using Alert = ZyrMobile.Net.TextNotification.Alert;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows notices that the server has worded itself, in its colours: on banners, among the system messages and in the chat, where they may lead to an item.</summary>
public sealed class ZyrTextNotificationFeature : WorldFeature
{
    readonly ItemLinkRing links = new();
    NotifyBar? indigo, custom;

    public void Show(in TextNotification.Notice notice)
    {
        if (World.Data is not { } data || TextNotification.ShownText(notice.Text, data, out var linked) is not { Length: > 0 } text)
            return;
        if (notice.SystemBox)
            World.SystemLine(text, notice.SystemBoxArgb);
        if (notice.ChatBoxType != 0)
            World.ChatLine(notice.ChatBoxType, text, notice.ChatArgb, links.Add(linked));
        switch (notice.AlertType)
        {
            case Alert.Pink:
                World.Notify(NotifyKind.Notice, text);
                break;
            case Alert.Green:
                World.Notify(NotifyKind.Quest, text);
                break;
            case Alert.Blue:
                World.Notify(NotifyKind.Warning, text);
                break;
            case Alert.Indigo:
                (indigo ??= Bar(TextNotification.IndigoStyle, "Indigo window"))?.Show(text);
                break;
            case Alert.Custom:
                (custom ??= Bar(TextNotification.CustomStyle(World.ClientSettings), "Custom window"))?.Show(text);
                break;
        }
    }

    /// <summary>Keeps an item for a line of chat that leads to it.</summary>
    /// <returns>The link's number; 0 for no item.</returns>
    public int AddChatLink(ZyrItem? item) => links.Add(item);

    /// <summary>What there is to say about the item that a line of chat leads to; null once that is forgotten.</summary>
    public ItemTooltipBubbles? AboutLink(int link) => links.Find(link) is { } item ? World.MainPopup?.About(item) : null;

    protected override void Attached()
    {
        Observe(ChatProtocol.Receive, OnChat);
        if (World.ChatPanel is { } panel)
            Listen(() => panel.AboutLink = AboutLink, () => panel.AboutLink = null);
    }

    protected override void Detached()
    {
        links.Clear();
        indigo?.Owner.Destroy();
        custom?.Owner.Destroy();
        (indigo, custom) = (null, null);
    }

    void OnChat(Packet packet)
    {
        if (TextNotification.TryRead(packet, out var notice))
            Show(notice);
    }

    NotifyBar? Bar(NotifyWindow.Style style, string name) =>
        World.HudRoot is { } hud && World.Ui is { } registry ? NotifyBar.Build(hud, new(World.HudScale, registry), style, name) : null;
}

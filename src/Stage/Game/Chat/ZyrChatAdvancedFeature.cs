using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Lets the server's settings change the chat: its colours, its rules, whether addresses in it can be opened, and whether
/// lines may lead to an item of the player's bag.
/// </summary>
/// <param name="links">Keeps the items that lines lead to.</param>
public sealed class ZyrChatAdvancedFeature(Func<ZyrTextNotificationFeature?>? links = null) : WorldFeature
{
    const char PlainMark = ';';

    /// <summary>What the typed line links, and its place in the bag then.</summary>
    (byte Slot, ZyrItem Item)? linked;

    /// <summary>What the last line took along.</summary>
    (byte Slot, ZyrItem Item)? tried;

    /// <summary>What my last line linked, as it was then, until that line shows.</summary>
    ZyrItem? sent;

    /// <summary>Lines may lead to items.</summary>
    public bool LinkOn => On(ChatAdvanced.ItemLink);

    /// <summary>The look of a received line.</summary>
    public ChatLineStyle StyleOf(ChatMessage line)
    {
        var item = World.Data is { } data ? TextNotification.ReadChatItem(line.Record, data) : null;
        // Calls to everybody come back to whoever called.
        if (line.Type == ChatType.Global && World.Me?.Name is { Length: > 0 } me && line.SenderName == me)
        {
            // The server's own word about the item counts, and mine is over either way.
            var mine = TakeSent(line.Text);
            if (!OpensPage(line.Text))
                item ??= mine;
        }
        var style = Style(line.Type, line.Text, outgoing: false, item);
        return line.PacketColor != 0 ? style with { Argb = line.PacketColor } : style;
    }

    /// <summary>The look of a line of mine that the server has taken.</summary>
    public ChatLineStyle StyleOfMine(ChatType type, string text)
    {
        var mine = TakeSent(text);
        return Style(type, text, outgoing: type == ChatType.Private, OpensPage(text) ? null : mine);
    }

    /// <summary>Puts a link to an item of the bag behind what is typed.</summary>
    /// <param name="forGlobal">Everybody on the server will hear it.</param>
    /// <returns>Null when it can't be linked there.</returns>
    public string? TryLinkItem(byte slot, string input, bool forGlobal)
    {
        if (!LinkOn || !forGlobal && On(ChatAdvanced.ItemLinkOnlyGlobals) || slot < InventoryProtocol.FirstBagSlot ||
            World.Inventory?.Get(slot) is not { IsEmpty: false, Ref: { } row } item || World.Data is not { } data ||
            ChatAdvanced.LinkText(input, data.DisplayName(row), ChatProtocol.MaxTextChars) is not { } text)
            return null;
        linked = (slot, item);
        return text;
    }

    /// <summary>Tells the server which item a line leads to. A link belongs to the line for which it was made, and to no later one.</summary>
    /// <param name="globalItem">The item that pays for a line to everybody.</param>
    public void AppendLink(Packet request, ChatType type, string text, uint globalItem = 0)
    {
        (tried, linked) = (linked, null);
        if (tried is not var (slot, item))
            return;
        // The player may have tidied his bag meanwhile.
        var moved = World.Inventory?.Slots.FirstOrDefault(held => held.Value == item).Key ?? 0;
        if (moved != 0 || World.Inventory?.Get(slot)?.RefItemId != item.RefItemId)
            slot = moved;
        if (LinkOn && MayLink(type, globalItem) && ChatAdvanced.AppendLinkSlot(request, type, text, slot - InventoryProtocol.FirstBagSlot))
            sent = World.Inventory?.Get(slot)?.Copy();
    }

    /// <summary>A line didn't go out: its link still belongs to it.</summary>
    public void KeepLink(string? text)
    {
        if (ChatAdvanced.HasLinkMarks(text))
            (linked, sent) = (linked ?? tried, null);
    }

    protected override void Attached()
    {
        Listen(() => World.ChatStyles = this, () => World.ChatStyles = null);
        if (World.ChatPanel is { } panel)
        {
            Listen(() => panel.LinkItem = TryLinkItem, () => panel.LinkItem = null);
            Listen(() => panel.AddressTapped = AskToOpen, () => panel.AddressTapped = null);
        }
        if (World is { MainPopup: { } bag, ChatPanel: not null })
            Listen(() => bag.LinksOn = () => LinkOn, () => bag.LinksOn = null);
        ChatAdvanced.AcademyOff = On(ChatAdvanced.DisableAcademyChat);
        ChatWindow.FilterOff = () => ChatAdvanced.BadwordFilterOff(World.ClientSettings);
        ChatWindow.SpamLockSeconds = () => ChatAdvanced.SpamSeconds(World.ClientSettings, World.Me?.IsGm == true, World.Me?.WorldId ?? 0);
        ChatWindow.MarketLine = (type, line) => ChatAdvanced.IsMarketLine(World.ClientSettings, type, line, NoAcademy.On);
    }

    protected override void Detached()
    {
        (linked, tried, sent) = (null, null, null);
        ChatAdvanced.AcademyOff = false;
        ChatWindow.ClearHooks();
    }

    // An address can look like another one: the player reads where it really leads.
    void AskToOpen(string link) => World.Ask($"Open this web page?\n{new Uri(link).IdnHost}", yes =>
    {
        if (yes)
            Device.OpenLink(link);
    });

    /// <summary>A web address in a line of mine takes the item's place.</summary>
    bool OpensPage(string? text) => On(ChatAdvanced.LinkClick) && ChatAdvanced.FirstUrl(text) != null;

    bool On(string setting) => ChatAdvanced.On(World.ClientSettings, setting, false);

    bool MayLink(ChatType type, uint globalItem)
    {
        if (type != ChatType.Global)
            return !On(ChatAdvanced.ItemLinkOnlyGlobals);
        var listed = ChatAdvanced.ListedGlobals(World.ClientSettings);
        return listed.Count == 0 || listed.Contains(globalItem);
    }

    /// <param name="text">Of the line that shows now: others may have been on their way before the one with the item.</param>
    ZyrItem? TakeSent(string? text)
    {
        if (!ChatAdvanced.HasLinkMarks(text))
            return null;
        var item = sent;
        sent = null;
        return item;
    }

    // A game master who speaks like everybody else keeps their colour. A web address in a line is opened instead of its item.
    ChatLineStyle Style(ChatType type, string text, bool outgoing, ZyrItem? item) => new(
        type == ChatType.AllGm && text.StartsWith(PlainMark) ? 0 : ChatAdvanced.LineColor(World.ClientSettings, type, outgoing, 0),
        links?.Invoke()?.AddChatLink(item) ?? 0, On(ChatAdvanced.LinkClick));
}

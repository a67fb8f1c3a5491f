using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.SidePanelKit;
using Tab = ZyrMobile.Data.ChatPanelRules.Tab;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The chat that the player sees: the newest rows, which open into a panel with eight tabs at the left side of the screen.
/// Sizes are canvas units.
/// </summary>
public sealed partial class ChatPanel
{
    /// <summary>Distances of the lines from the panel's edges.</summary>
    public const float LinesBottom = 56, LinesTop = BarHeight + 14;
    const float LinesLeft = TabWidth + Pad, CountdownGap = 4;

    /// <summary>Where the button for the commands stands in the bar.</summary>
    public const float CommandsLeft = LinesLeft + 124;

    readonly HudKit kit;
    readonly ChatWindow chat;
    readonly ClosedChatPanel rows;
    readonly UiRect overlay, panel;
    readonly ChatTabColumn tabs;
    readonly ScrolledLines<ChatPanelLine> bubbles;
    readonly ChatPanelList list;
    readonly ChatCountdown countdown;
    readonly PcText target;
    readonly PcEdit edit;
    TradeTooltip? linkTip;
    (Tab Tab, int Cleared, long Added) seen;
    (Tab Tab, string? Whisper, int Turns) targetSeen;

    public ChatPanel(UiRect parent, HudKit kit, ChatWindow chat)
    {
        (this.kit, this.chat) = (kit, chat);
        rows = new(parent, kit, Open);
        overlay = ZyrUi.Fill(ZyrUi.Rect(parent, "Chat panel"));
        Tappable(ZyrUi.Fill(ZyrUi.Rect(overlay, "Outside")), Close + (Action)UiInput.Uncovered);
        panel = ZyrUi.Rect(overlay, "Panel");
        (panel.AnchorMin, panel.AnchorMax, panel.Pivot) = (Vector2.Zero, new(0, 1), new(0, 0.5f));
        (panel.AnchoredPosition, panel.SizeDelta) = (default, new(FirstWidth, 0));
        panel.Owner.Add<Picture>(static ground => ground.Color = PanelColor);
        // Whoever changes the tab or looks at a line goes on with his own.
        panel.Owner.Add<KeepsTyping>();

        tabs = new(panel, kit, SelectTab);
        BarButton(panel, kit, LinesLeft, 118, "UIIT_CTL_WHISPER_LIST", "Whisper list", () => list!.Toggle(commands: false));
        BarButton(panel, kit, CommandsLeft, 100, null, "Commands", () => list!.Toggle(commands: true));
        target = PcLayoutBuilder.Caption(panel, "", FontSize(kit, 13), Alignment.MiddleLeft, Vector4.One);
        ZyrUi.Anchor(target.Rect, new(0, 1), Vector2.One, new(LinesLeft + 232, -Pad - BarHeight), new(-Pad, -Pad));
        bubbles = new(panel, new(LinesLeft, LinesBottom, Pad, LinesTop), ChatPanelRules.LinesPerTab,
            content => new(content, FontSize(kit, LineSize), TapLine), static bubble => bubble.Root);
        edit = BuildInput();
        countdown = new(panel, kit, new(1, 0), new(-Pad, LinesBottom));
        CloseHandle(panel, kit, side: 1, "‹‹", Close);
        list = new(panel, kit, chat);

        chat.InputPut += Put;
        overlay.Owner.Add<SidePanelKeys>(made => (made.Close, made.CloseInner) = (Close, list.Hide));
        SelectTab(Tab.All);
        overlay.Owner.ActiveSelf = false;
    }

    public bool IsOpen => overlay.Owner.ActiveSelf;
    public Tab CurrentTab => tabs.Current;
    public InputField Input => edit.Field;

    /// <summary>The newest lines, which show while the panel is closed.</summary>
    public UiRect CompactRoot => rows.Root;

    /// <summary>Sends a line to the whole server; false when it didn't go out.</summary>
    public Func<string, bool>? SendGlobal { get; set; }

    /// <summary>Lines to the whole server that the player can still send.</summary>
    public Func<int>? GlobalTurns { get; set; }
    public Action? Closed { get; set; }

    /// <summary>Explains the item that a line leads to; null once it is forgotten.</summary>
    public Func<int, ItemTooltipBubbles?>? AboutLink { get; set; }

    /// <summary>Gets the web address of a line that was tapped on it.</summary>
    public Action<string>? AddressTapped { get; set; }
    public Func<byte>? MyJob { get; set; }

    /// <summary>The rows are folded away but for the newest.</summary>
    public bool Folded => rows.Folded;
    public void SetFolded(bool folded) => rows.SetFolded(folded);

    public void Open()
    {
        // The whole interface may be hidden.
        if (overlay.Owner.IsActive)
            return;
        overlay.Owner.ActiveSelf = true;
        PcWindowFront.Raise(overlay.Owner);
        rows.Root.Owner.ActiveSelf = false;
        Refill();
        Tick();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        list.Hide();
        EndTyping();
        overlay.Owner.ActiveSelf = false;
        rows.Root.Owner.ActiveSelf = true;
        HudKit.Guard(Closed);
    }

    public void OpenGlobal()
    {
        Open();
        SelectTab(Tab.Global);
    }

    public void SelectTab(Tab tab)
    {
        tabs.Select(tab);
        list.Hide();
        if (!IsOpen)
            return;
        Refill();
        DrawTarget();
    }

    /// <summary>Counts <see cref="GlobalTurns"/> anew.</summary>
    public void RefreshTurns() => targetSeen = default;

    /// <summary>All in canvas units.</summary>
    /// <param name="right">Where other controls begin.</param>
    public void PlaceCompact(float left, float bottom, float screenWidth, float right) => rows.Place(left, bottom, screenWidth, right);

    public void Relayout(float screenWidth)
    {
        if (screenWidth > 1)
            panel.SizeDelta = panel.SizeDelta with { X = WidthOn(screenWidth) };
    }

    /// <summary>Once a frame: draws what changed, however many lines came.</summary>
    public void Tick()
    {
        rows.Draw(chat.Lines.Newest, chat.PenaltySeconds);
        if (!IsOpen)
            return;
        if (tabs.Refresh(MyJob))
            Refill();
        DrawLines();
        DrawTarget();
        if (countdown.Show(chat.PenaltySeconds))
            bubbles.Viewport.Fill(new(LinesLeft, LinesBottom + (countdown.Height > 0 ? countdown.Height + CountdownGap : 0), Pad, LinesTop));
    }

    void DrawLines()
    {
        var lines = chat.Lines.Of(CurrentTab);
        if (seen.Tab != CurrentTab || seen.Cleared != lines.Cleared)
            Refill();
        else if (lines.Added != seen.Added)
        {
            AddNewest((int)Math.Min(lines.Added - seen.Added, lines.Count));
            seen.Added = lines.Added;
        }
    }

    void AddNewest(int count)
    {
        var lines = chat.Lines.Of(CurrentTab);
        bubbles.Add(count, (bubble, i) =>
        {
            // The card isn't about the line that takes this place.
            if (linkTip?.ShownFor == bubble.Root)
                linkTip.Hide();
            bubble.Set(lines[lines.Count - count + i]);
        });
    }

    void Refill()
    {
        var lines = chat.Lines.Of(CurrentTab);
        seen = (CurrentTab, lines.Cleared, lines.Added);
        linkTip?.Hide();
        bubbles.Refill(lines.Count, (bubble, i) => bubble.Set(lines[i]));
    }

    /// <summary>Above the lines: who hears the whisper tab, or how many lines to everybody are left.</summary>
    void DrawTarget()
    {
        if (!HasBegun)
            answered = null;
        if (CurrentTab == Tab.Whisper)
            answered ??= chat.NextWhisper ?? "";
        // Another command is begun for nobody.
        if (repliedTo == null || ChatCommands.Parse(edit.Text, kit.Resolve, out _, out _) != ChatCommand.Reply)
            repliedTo = chat.LastWhisper;
        var now = (CurrentTab, CurrentTab == Tab.Whisper ? WhisperTarget : null, CurrentTab == Tab.Global ? GlobalTurns?.Invoke() ?? 0 : 0);
        if (now == targetSeen)
            return;
        targetSeen = now;
        target.Text = now switch
        {
            (Tab.Whisper, { } name, _) => ZyrUi.Signs($"» {name}")!,
            (Tab.Global, _, var turns) => $"{kit.Text("UIIT_CTL_WHOLECHAT_ODDITEM", "Remaining turns")!.TrimEnd()} {Math.Max(turns, 0)}",
            _ => "",
        };
        target.Color = HudKit.Argb(HudRules.ChatColor(CurrentTab == Tab.Global ? ChatType.Global : ChatType.Private));
    }

    void TapLine(ChatPanelLine pressed)
    {
        var bubble = bubbles.MeantBy(pressed, pressed.TapPoint, pressed.PressedAt);
        var line = bubble.Line;
        var address = bubble == pressed && bubble.IsAddressTapped ? ChatAdvanced.FirstUrl(ChatAdvanced.WithoutMarks(line.Text)) : null;
        var about = line.Link == 0 ? null : AboutLink?.Invoke(line.Link);
        var sender = line.Type is HudRules.SystemChat or ChatType.Npc ? null : HudRules.SenderOfLine(line.Text, chat.MyName?.Invoke(), kit.Resolve);
        var isShown = linkTip is { IsOpen: true } && linkTip.ShownFor == bubble.Root;
        var step = ChatPanelRules.TapOnLine(about != null, isShown, !string.IsNullOrEmpty(sender));
        if (step == ChatPanelRules.LineTap.ShowItem)
        {
            linkTip ??= new(panel, kit.Scale) { ClosesOnTouchAway = true };
            linkTip.ShowItem(bubble.Root, about!.Main, about.Side);
        }
        if (step is ChatPanelRules.LineTap.HideItem or ChatPanelRules.LineTap.HideItemAndWhisper)
            linkTip!.Hide();
        if (step is ChatPanelRules.LineTap.Whisper or ChatPanelRules.LineTap.HideItemAndWhisper)
            chat.WhisperTo(sender);
        if (ChatAdvanced.IsOpenableUrl(address))
        {
            // Keys are for the question that comes now.
            edit.Blur();
            AddressTapped?.Invoke(address!);
        }
    }
}

using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player pause the timed items on his buff board, and use what a bundle there holds.</summary>
/// <param name="askReverseReturn">Asks where a scroll of a bundle leads, by the ids of both, and uses it.</param>
/// <param name="transportSelected">He leads a transport that wouldn't come along.</param>
public sealed class ZyrBoardItemsFeature(Func<uint, uint, bool> askReverseReturn, Func<bool> transportSelected) : WorldFeature
{
    readonly AwaitedAnswer pause = new(patience: 10);

    /// <summary>What the server was asked to pause or to resume.</summary>
    (byte Category, uint Item) paused;
    BuffBoard? board;
    CompositeItemWindow? window;

    public bool WindowOpen => window is { IsOpen: true };

    BoardLinkedItems? Linked => World.Buffs?.Linked;

    /// <returns>Whether it closed the window.</returns>
    public bool EscClose()
    {
        if (!WindowOpen)
            return false;
        CloseWindow();
        return true;
    }

    public override void Tick(float deltaTime)
    {
        if (!pause.IsOverdue)
            return;
        // No answer holds the button back for ever.
        pause.Answered();
        board?.SetItemLocked(paused.Category, paused.Item, false);
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.BoardItems, EscClose));
        board = World.Buffs?.Board;
        if (board == null)
            return;
        (board.ItemAction, board.ItemClicked) = (ActionOf, Clicked);
        Observe(PkRules.State, OnState);
        foreach (var opcode in (ReadOnlySpan<ushort>)[BoardItems.LinkedRemoved, BoardItems.LinkedRefilled, BoardItems.LinkedUsed])
            Observe(opcode, _ => Renew());
    }

    protected override void Detached()
    {
        CloseWindow();
        board?.ItemAction = null;
        board?.ItemClicked = null;
        board = null;
    }

    BoardItems.Tap TapOf(BoardItemEntry entry) => BoardItems.LeftClick(entry, Linked?.Count ?? 0, WindowOpen);

    string? ActionOf(BoardItemEntry entry) => BoardItems.ButtonLabel(TapOf(entry), entry.Off);

    void Clicked(BoardItemEntry entry)
    {
        switch (TapOf(entry))
        {
            case BoardItems.Tap.OpenBundle:
                OpenWindow(entry.ItemId);
                break;
            case BoardItems.Tap.PauseOrResume:
                AskPause(entry);
                break;
        }
    }

    void AskPause(BoardItemEntry entry)
    {
        var (category, item, off) = (entry.Category, entry.ItemId, entry.Off);
        World.AskSimple(null, [(World.Text(BoardItems.PauseQuestionKey(off), ""), uint.MaxValue)], yes =>
        {
            if (!yes || board == null || !World.TrySend(BoardItems.PauseRequest(category, BoardItems.ActiveState(off))))
                return;
            board.SetItemLocked(category, item, true);
            paused = (category, item);
            pause.Asked();
        });
    }

    List<CompositeItemWindow.Row> RowsOf(uint bundle)
    {
        var rows = new List<CompositeItemWindow.Row>();
        while (Linked?.RecordOf(bundle, rows.Count, out var record) == true)
            rows.Add(new(CompositeItemRules.Label(World.Data?.DisplayName(World.Data.GetObject(record.LinkedItem)), record.Count), CompositeItemRules.Enabled(record.Count)));
        rows.Add(new(World.Text(CompositeItemRules.CancelKey) ?? "Cancel", true));
        return rows;
    }

    void OpenWindow(uint bundle)
    {
        if (World.Windows() is not { } context)
            return;
        CloseWindow();
        window = new(context, bundle, RowsOf(bundle), Pressed, () => board?.RefreshItemTooltip());
        window.Open();
        board?.RefreshItemTooltip();
    }

    /// <summary>The server may tell what was used last only after the window has opened again.</summary>
    void Renew()
    {
        if (window is not { Stands: true })
            return;
        var rows = RowsOf(window.Bundle);
        if (rows.Count == window.Items + 1)
            window.Show(rows);
        else
            CloseWindow();
    }

    void CloseWindow()
    {
        var open = window;
        window = null;
        open?.Dispose();
        board?.RefreshItemTooltip();
    }

    void Pressed(int button)
    {
        if (!WindowOpen)
            return;
        switch (CompositeItemRules.Click(Linked, window!.Bundle, button, window.Items, out var record))
        {
            case CompositeItemRules.Press.Cancel:
                CloseWindow();
                break;
            case CompositeItemRules.Press.Use when World.Data?.GetObject(record.LinkedItem) is { } item:
                Use(record, item);
                break;
        }
    }

    void Use(BoardLinkedItems.Record record, RefObject item)
    {
        var use = CompositeItemRules.Decide(item.Type, record.Count, World.Player?.Dead != true, transportSelected(), World.Me?.PvpState ?? 0);
        switch (use.Kind)
        {
            case CompositeItemRules.UseKind.Refused:
                World.ServerMessage(ServerMessages.Item, use.Code);
                break;
            case CompositeItemRules.UseKind.AskDestination:
                askReverseReturn(record.Item, record.LinkedItem);
                CloseWindow();
                break;
            case CompositeItemRules.UseKind.Send:
                CloseWindow();
                World.Send(CompositeItemRules.UseRequest(record.Item, record.LinkedItem, 0, 0));
                break;
        }
    }

    void OnState(Packet packet)
    {
        if (CombatProtocol.ReadState(packet) is { IsDeath: true } state && state.UniqueId == World.Me?.UniqueId)
            World.Buffs?.OnMyDeath();
    }
}

/*
 * Sorts or orders the bag with one move under way at a time. Start sets the kind of run and takes
 * the first Step; each good answer leads to the next Step, which reads the slots anew and sends
 * the next move. The run ends when no move is left, at the limit of moves, on an answer that
 * doesn't fit, or when Tick finds the answer overdue. The owner has to pass on answers after the
 * inventory has changed, and to call Tick.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the bag does by itself: joins stacks, or puts things in order.</summary>
public enum AutoRun : byte { None, Sort, Order }

/// <summary>Tidies the bag: sends one move, waits for its answer, and looks again, until nothing is left to do.</summary>
sealed class BagTidy
{
    /// <summary>
    /// Ends a run that would never settle.
    /// </summary>
    const int MostMoves = 1000;
    const double AnswerSeconds = 5;
    const uint LineColor = 0xFFDBC79B;

    readonly ZyrMainPopup popup;
    readonly WindowContext context;
    readonly Inventory inventory;
    readonly Button? sort, order;
    /// <summary>
    /// Filled anew for each step and kept only to save allocations.
    /// </summary>
    readonly List<ZyrItem?> items = new(96);

    bool sortAllowed = true, orderAllowed = true;
    AutoRun run;
    int moves;
    // Null until the next frame: several answers may come in one.
    double? askedAt;

    public BagTidy(ZyrMainPopup popup, PcWindow equipment, WindowContext context, Inventory inventory)
    {
        (this.popup, this.context, this.inventory) = (popup, context, inventory);
        order = MakeButton(9999124, "GDR_SKILLBOARD_BTNLEVUP2", 280, "auto_order", AutoRun.Order);
        sort = MakeButton(9999123, "GDR_SKILLBOARD_BTNLEVUP", 300, "auto_sort", AutoRun.Sort);

        // Most layouts have no such button, so the program brings its own.
        Button? MakeButton(int id, string name, int y, string picture, AutoRun starts)
        {
            // A button of the layout with this number is preferred. Without it and without the
            // picture for an own one, the result is null and that button is simply missing.
            var made = equipment.ById.GetValueOrDefault(id) is { } known ? known.Owner.Get<Button>() : OwnButton(equipment.Root, name, y, picture);
            made?.Clicked += () => Start(starts);
            return made;
        }
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{run}, {moves} moves");

    /// <summary>Which of the two the server allows.</summary>
    public void Allow(bool sorting, bool ordering)
    {
        (sortAllowed, orderAllowed) = (sorting, ordering);
        // Only a run of the kind that is now forbidden ends. The answer to its last move may still
        // arrive, and OnAnswer ignores it.
        if (run == AutoRun.Sort && !sorting || run == AutoRun.Order && !ordering)
            run = AutoRun.None;
        ShowButtons();
    }

    public void Start(AutoRun wanted)
    {
        // A second start during a run is ignored, so the count and the pending move stay
        // untouched.
        if (run != AutoRun.None || wanted == AutoRun.None)
            return;
        (run, moves) = (wanted, 0);
        ShowButtons();
        Tell(run == AutoRun.Sort
            ? context.Say("BRENX_INVENTORY_SORT_STARTED", "Inventory automatic sorting started.")
            : context.Say("BRENX_INVENTORY_ORDER_STARTED", "Inventory automatic ordering started."));
        Step();
    }

    /// <summary>Ends without a word.</summary>
    public void Stop()
    {
        run = AutoRun.None;
        ShowButtons();
    }

    /// <summary>The bag holds what the answer says by now.</summary>
    public void OnAnswer(ItemAction answer)
    {
        if (run == AutoRun.None)
            return;
        // Both ends of the move must lie in the bag. Another operation, a failed move, or one to
        // or from a slot before the bag ends the run, as does a closed popup.
        if (popup.IsOpen && answer is { Success: true, Op: InventoryProtocol.OpMove, From: >= InventoryProtocol.FirstBagSlot, To: >= InventoryProtocol.FirstBagSlot })
            Step();
        else
            Stop();
    }

    public void Tick()
    {
        // The first tick after a move sets the time, and later ones measure from it: set at 12.0,
        // the run stops at the first tick after 17.0.
        if (run != AutoRun.None && Clock.Real - (askedAt ??= Clock.Real) > AnswerSeconds)
            Stop();
    }

    void Step()
    {
        if (moves < MostMoves && Next(out var move))
        {
            moves++;
            // Makes the next tick start the wait afresh.
            askedAt = null;
            context.Send(InventoryProtocol.Move(move.From, move.To, move.Count));
            return;
        }
        // Chosen before Stop, which resets the run that this depends on. The count outlives Stop,
        // because only Start sets it to zero.
        var end = run == AutoRun.Sort
            ? context.Say("BRENX_INVENTORY_SORT_ENDED", "Inventory automatic sorting ended. Sorted [%d] items.")
            : context.Say("BRENX_INVENTORY_ORDER_ENDED", "Inventory automatic ordering ended. Moved [%d] items.");
        Stop();
        Tell(GameTextFormat.Fill(end, [moves]));
    }

    bool Next(out BagSort.Move move)
    {
        const int first = InventoryProtocol.FirstBagSlot;

        items.Clear();
        // The slot has to stay below 255, so 254 is the last one looked at. Whatever Get returns
        // is added for each slot, which keeps index i equal to slot first + i.
        for (var slot = first; slot < Math.Min(inventory.BagEnd, byte.MaxValue); slot++)
            items.Add(inventory.Get(slot));
        return run == AutoRun.Sort ? BagSort.NextStack(items, out move, first) : BagSort.NextOrder(items, out move, first);
    }

    void Tell(string line) => popup.ColoredLine?.Invoke(line, LineColor);

    void ShowButtons()
    {
        // Hidden during either kind of run, and for as long as the server forbids its own.
        sort?.Owner.ActiveSelf = sortAllowed && run == AutoRun.None;
        order?.Owner.ActiveSelf = orderAllowed && run == AutoRun.None;
    }

    Button? OwnButton(UiRect parent, string name, int y, string picture)
    {
        const int x = 57, width = 64, height = 19;
        // The plain picture is required; a missing one for focus or press is replaced by it.
        if (HudSprites.Get(picture) is not { } sprite)
            return null;
        var owner = PcLayoutBuilder.Place(parent, name, x, y, width, height, context.Scale).Owner;
        var shown = owner.Add<SpritePicture>(shown => shown.Sprite = sprite);
        var focus = HudSprites.Get(picture + "_focus") ?? sprite;
        return owner.Add<Button>(button =>
            (button.Target, button.StateSprites, button.Transition) = (shown, new(focus, HudSprites.Get(picture + "_press") ?? sprite, null, null), Transition.SpriteSwap));
    }
}

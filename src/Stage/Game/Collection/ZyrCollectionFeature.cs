/*
 * Loads the collection book, opens its window from the menu and registers talismans in it. Using a
 * talisman calls Ask, whose question sends the use request on a yes and notes the item in pending.
 * The server's answer arrives in OnUsed, which marks the item in the book and lets the window show
 * it with a sound. The book is read on first need and the windows are made on first use; Detached
 * drops them all, so that the next world starts afresh.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

/// <summary>The collection book. Who uses a talisman registers it there, after a question.</summary>
public sealed class ZyrCollectionFeature : WorldFeature
{
    const string MenuCollection = "#104", MenuCraft = "#115", TalismanCode = "ITEM_TALISMAN_";

    // By their places in the bag, which are empty when the server answers.
    readonly Dictionary<byte, uint> pending = [];
    CollectionBook? book;
    CollectionStoryWindow? story;
    CollectionWindow? window;
    CollectionMsgBox? box;
    bool bookTried;

    /// <summary>The one in the running world.</summary>
    public static ZyrCollectionFeature? Current { get; private set; }

    /// <summary>Null when the game's files have none that can be read.</summary>
    public CollectionBook? Book
    {
        get
        {
            if (bookTried)
                return book;
            // Set before loading, so that data which fails to load is tried and logged once, not
            // at each access, until Detached resets it.
            bookTried = true;
            try
            {
                var ids = RefIdsByCode();
                // A code without a known item gets the id 0.
                book = CollectionBook.Load(Lines(CollectionBook.ThemeFile), Lines(CollectionBook.ItemFile), code => ids.GetValueOrDefault(code));
                // Works on the field, which has just been set; the slots the server sent are
                // marked before anybody sees the book.
                LoadState();
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] collection book data: {failure.Message}");
            }
            return book;

            static IEnumerable<string> Lines(string file) => RefObjectTable.TextLinesPublic(ClientFiles.ReadMedia(RefObjectTable.TextDataDir + file));
        }
    }

    public void Open() => Window?.Open();
    public void ToggleBook() => Window?.Toggle();

    public override void Tick(float deltaTime) => window?.Tick(deltaTime);

    protected override void Attached()
    {
        Current = this;
        Action open = Open, toggle = ToggleBook, craft = static () => { };
        Listen(() => World.RegisterMenu(MenuCollection, open), () => World.UnregisterMenu(MenuCollection, open));
        if (BrenxSwitches.SkillButtonOpensCollection(World.ClientSettings))
            Listen(() => World.RegisterMenu(MenuBar.SkillMenu, toggle), () => World.UnregisterMenu(MenuBar.SkillMenu, toggle));
        // The menu has a row for it, the game doesn't.
        Listen(() => World.RegisterMenu(MenuCraft, craft), () => World.UnregisterMenu(MenuCraft, craft));
        Listen(() => ZyrBagItemsFeature.TalismanUse = Ask, static () => ZyrBagItemsFeature.TalismanUse = null);
        // The character's slots are read again after each teleport.
        Listen(() => World.Teleported += LoadState, () => World.Teleported -= LoadState);
        Observe(InventoryProtocol.UseResponse, OnUsed);
    }

    protected override void Detached()
    {
        box?.Dispose();
        window?.Dispose();
        story?.Dispose();
        (box, window, story, book, bookTried) = (null, null, null, null, false);
        pending.Clear();
        Current = null;
    }

    /// <summary>
    /// Makes both windows together, as the book needs the story window. Without a window context it
    /// stays null and is tried again at the next call.
    /// </summary>
    CollectionWindow? Window => window ??= World.Windows() is { } context ? new(context, this, story = new(context)) : null;

    /// <summary>By code names in any letter case.</summary>
    Dictionary<string, uint> RefIdsByCode()
    {
        var ids = new Dictionary<string, uint>(StringComparer.OrdinalIgnoreCase);
        // Only talismans are gathered; of several items with the same code the first one counts.
        foreach (var item in World.Data?.Items?.All ?? [])
            if (item.CodeName.StartsWith(TalismanCode, StringComparison.OrdinalIgnoreCase))
                ids.TryAdd(item.CodeName, item.Id);
        return ids;
    }

    /// <summary>
    /// Uses the field and not the property, so a teleport doesn't load a book that nobody has asked
    /// for.
    /// </summary>
    void LoadState() => book?.SetState(World.Me?.CollectionSlots);

    void Ask(byte slot, ZyrItem item)
    {
        if (item.Ref is not { } row || Book?.ByRefId(item.RefItemId) is not { } collected || World.Windows() is not { } context)
            return;
        box ??= new(context);
        box.Show(World.Data?.DisplayName(row) ?? row.CodeName, collected.Picture, () =>
        {
            // The bag may have changed while the question was open: the same kind of item must
            // still lie in that place. It is noted only when the request really went out.
            if (World.Inventory?.Get(slot) is { Ref: not null } now && now.RefItemId == item.RefItemId && World.TrySend(InventoryProtocol.Use(slot, row.Type)))
                pending[slot] = row.Id;
        });
    }

    void OnUsed(Packet packet)
    {
        var use = InventoryProtocol.ReadUse(packet);
        // A refusal names no place, so it leaves the others alone.
        if (!use.Success)
            return;
        // Gives 0 when nothing was noted for this place.
        pending.Remove(use.Slot, out var asked);
        // What still lies in the place tells the item; when nothing is there, the note made at
        // sending does.
        if (new TypeId(use.TypeId) is { IsEtc: true, T3: 12, T4: 5 })
            Registered(World.Inventory?.Get(use.Slot)?.RefItemId ?? asked);
    }

    void Registered(uint refItemId)
    {
        if (Book?.ByRefId(refItemId) is not { } item)
            return;
        Book.Register(item.ThemeId, item.Index);
        Window?.ShowRegistered(item);
        ZyrAudio.Instance.PlayPath(InterfaceSounds.Collected, World.Player.Lives() ? World.Player.Position : null);
    }
}

/*
 * Reads the server's title packets into two stores: Book holds the player's own titles for the
 * window, and shown holds the titles, icons and marks of others. A packet about a character
 * updates shown first and then the entity, if it is in the world; one that spawns later is drawn
 * from the store by OnSpawned. Requests from the window leave through SendRequest, which limits
 * their pace. Tick sweeps the store at intervals, and a teleport that gives the player a new
 * number empties its characters.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Titles that the server gives or sells: shows them and its icons over players and monsters, and has the window in which
/// the player chooses his own.
/// </summary>
public sealed class ZyrVuveTitlesFeature : WorldFeature
{
    /// <summary>
    /// Stands in for a mark whose own icon isn't in Tables.
    /// </summary>
    const string MonsterIcon = @"icon\item\etc\europe_partymob.ddj";
    const uint LineColor = 0xFFDBC99B, White = uint.MaxValue;
    const double SweepSeconds = 10;

    readonly VuveShownCache shown = new();
    readonly List<VuveTitleProtocol.Title> listed = [];
    readonly List<(uint RefObjId, uint Icon)> marked = [];
    /// <summary>
    /// Kept apart so that choosing a title doesn't hold up a purchase made right after it, nor the
    /// other way round.
    /// </summary>
    readonly SendThrottle choices = new(VuveTitleProtocol.GapSeconds), purchases = new(VuveTitleProtocol.GapSeconds);
    ZyrTitleManagerWindow? window;
    uint myId;
    /// <summary>
    /// Set by the first packet about the player's own titles that could be read, and not reset
    /// after that.
    /// </summary>
    bool isTold;
    double sweepDueAt;

    /// <summary>The player's own.</summary>
    public VuveTitleBook Book { get; } = new();

    /// <summary>
    /// Read on first use and then kept, so the files aren't touched until a title or icon needs
    /// them.
    /// </summary>
    public BrenxTitleTables Tables => field ??= ReadTables();

    /// <summary>A server that has titles tells the player's, or sells some.</summary>
    public bool IsOn => isTold || World.ClientSettings?.GetInt(ZyrTitleManagerWindow.BuySetting, 0) is not (null or 0);

    public void Open()
    {
        // Without a window context nothing opens, and the next call tries again. Once made, the
        // window is kept and only toggled.
        window ??= World.Windows() is { } context ? new(context, this, World.ClientSettings) : null;
        window?.Toggle();
    }

    /// <summary>Sends a choice or a purchase; one that follows another of its kind too fast is dropped.</summary>
    public void SendRequest(Packet? packet)
    {
        // The null check comes first, so a request that couldn't be built doesn't use up the
        // throttle.
        if (packet != null && (packet.Opcode == VuveTitleProtocol.RequestBuy ? purchases : choices).May(Clock.Real))
            World.Send(packet);
    }

    public void SystemBox(string? text) => World.SystemLine(text, LineColor);

    /// <param name="bought">Called when the player agrees.</param>
    public void AskBuy(Action bought) => World.AskSimple(BrenxUi.Text(World, "BRENX_NEW_VUVE_BUY_CONFIRMATION_BOX_TITLE", "Title Purchase"),
        [(BrenxUi.Text(World, "BRENX_NEW_VUVE_BUY_CONFIRMATION_BOX_TEXT", "You are about to buy a custom title, do you want to proceed?"), White)], agreed =>
        {
            if (agreed)
                bought();
        });

    /// <summary>Tries a title on, which only the player sees, until the server tells another one.</summary>
    /// <param name="text">Empty for the one that he wears.</param>
    public void TestOnMe(string text, uint color)
    {
        if (World.Player is not { } me)
            return;
        // Given text replaces the title. With empty text a title already on the plate stays and
        // only its colour changes; a bare plate gets the name that belongs to the player's own
        // level.
        var plate = me.Brenx;
        if (text != "")
            plate.Title = text;
        else if (!plate.HasTitle)
            plate.Title = World.Me is { } mine ? LevelName(mine.VuveLevel, mine.RefObjId) : null;
        (plate.HasTitle, plate.TitleColor) = (true, HudKit.Argb(color | 0xFF000000));
        me.BrenxChanged();
    }

    /// <summary>
    /// A title without its own text is named by its level and the player's object. If the tables
    /// have no such name, the result is empty rather than null.
    /// </summary>
    public string TitleName(VuveTitleProtocol.Title title) =>
        title.IsNone ? "<none>" : title.IsWritten ? title.Shown : LevelName(title.Level, World.Me?.RefObjId ?? 0) ?? "";

    public override void Tick(float deltaTime)
    {
        // Sweeps at most once in 10 seconds: after one at 100 the next is due at 110. The first
        // Tick finds 0 here and sweeps straight away.
        if (Clock.Real is var now && now < sweepDueAt)
            return;
        sweepDueAt = now + SweepSeconds;
        // The test tells the store which characters are still in the world.
        shown.Sweep(now, id => World.Find(id) != null);
    }

    protected override void Attached()
    {
        // The menu entry asks IsOn through a delegate, so it can appear after a packet has come,
        // not only at the start.
        Keep(BrenxMenu.Register(BrenxMenu.TitleManager, Open, () => IsOn));
        On(VuveTitleProtocol.List, packet =>
        {
            // Told is called only after a successful read, so a packet that can't be read neither
            // changes the book nor turns the feature on. The next three handlers keep to this too.
            if (VuveTitleProtocol.TryReadList(packet, listed, out var noConfirm))
                Told().SetList(listed, noConfirm);
        });
        On(VuveTitleProtocol.Current, packet =>
        {
            if (VuveTitleProtocol.TryReadCurrent(packet, out var title))
                Told().SetCurrent(title);
        });
        On(VuveTitleProtocol.Set, packet =>
        {
            if (VuveTitleProtocol.TryReadSet(packet, out var title))
                Told().Set(title);
        });
        On(VuveTitleProtocol.Deleted, packet =>
        {
            if (VuveTitleProtocol.TryReadDeleted(packet, out var title))
                Told().Delete(title);
        });
        On(VuveTitleProtocol.NoConfirm, packet =>
        {
            // Goes to Book directly and not through Told, since this setting alone doesn't show
            // that the server has titles.
            if (VuveTitleProtocol.TryReadNoConfirm(packet, out var noConfirm))
                Book.BuyNoConfirm = noConfirm;
        });
        On(VuveTitleProtocol.CharTitle, packet =>
        {
            // The title is stored even when the character isn't in the world yet. Find then gives
            // null, which Show ignores, and OnSpawned draws it later.
            if (VuveTitleProtocol.TryReadCharTitle(packet, out var id, out var title) && shown.SetTitle(id, title, Clock.Real) is { } entry)
                Show(World.Find(id), entry);
        });
        On(VuveTitleProtocol.CharIcons, packet =>
        {
            if (VuveTitleProtocol.TryReadCharIcons(packet, out var id, out var first, out var second) && shown.SetIcons(id, first, second, Clock.Real) is { } entry)
                Show(World.Find(id), entry);
        });
        On(VuveTitleProtocol.MonsterMarks, packet =>
        {
            if (!VuveTitleProtocol.TryReadMarks(packet, marked) || !shown.SetMarks(marked))
                return;
            // Marks go by the kind of monster and not by the single one, so all those present are
            // checked again.
            foreach (var entity in World.Entities)
                if (entity.Kind == SpawnKind.Monster)
                    Mark(entity);
        });
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        // Remembered for OnTeleported to compare with; 0 when the player isn't known yet.
        myId = World.Me?.UniqueId ?? 0;
    }

    protected override void Detached()
    {
        window?.Dispose();
        window = null;
    }

    string? LevelName(int level, uint refObjId) => World.Data?.VuveTitle(level, World.Data.GetObject(refObjId));

    VuveTitleBook Told()
    {
        isTold = true;
        return Book;
    }

    void OnSpawned(ZyrEntity entity)
    {
        // Get may find nothing, which Show accepts. A new monster is skipped while there are no
        // marks, as it has no icon to take away.
        if (entity.Kind == SpawnKind.Player)
            Show(entity, shown.Get(entity.UniqueId));
        else if (entity.Kind == SpawnKind.Monster && shown.MarkCount > 0)
            Mark(entity);
    }

    // Whoever comes back under another number finds others who have the old ones.
    void OnTeleported()
    {
        // Under the same number the stored entries still fit and are kept. If 500 becomes 731,
        // they are dropped and the player's plate is wiped.
        if (World.Me?.UniqueId is not { } id || id == myId)
            return;
        myId = id;
        shown.ClearCharacters();
        if (World.Player is not { BrenxOrNull: { } plate } me)
            return;
        (plate.HasTitle, plate.Title, plate.FirstIcon, plate.SecondIcon) = (false, null, null, null);
        me.BrenxChanged();
    }

    void Show(ZyrEntity? entity, VuveShownCache.Entry? entry)
    {
        // Other kinds of entity are passed over, but the player's own is let through whatever its
        // kind.
        if (entity == null || entry == null || entity.Kind != SpawnKind.Player && entity != World.Player)
            return;
        var plate = entity.Brenx;
        if (entry.Title is { } title)
        {
            // The level name depends on the wearer's object, so the entity's own id is used. An
            // empty name becomes null, though HasTitle is still set.
            var text = title.IsWritten ? title.Text : LevelName(title.Level, entity.RefObjId);
            (plate.HasTitle, plate.Title, plate.TitleColor) = (true, string.IsNullOrEmpty(text) ? null : text, HudKit.Argb(title.Color));
        }
        // Title and icons come in separate packets, so a part that is still null leaves that part
        // of the plate as it was.
        if (entry.Icons is { } icons)
            (plate.FirstIcon, plate.SecondIcon) = (Tables.Icon(icons.First), Tables.Icon(icons.Second));
        entity.BrenxChanged();
    }

    void Mark(ZyrEntity monster)
    {
        var mark = shown.Mark(monster.RefObjId);
        // Mark 0 means none and clears the icon.
        var icon = mark == 0 ? null : Tables.Icon(mark) ?? MonsterIcon;
        // Also ends here for an unmarked monster without a plate, where both sides are null, so
        // monster.Brenx isn't touched for nothing.
        if (monster.BrenxOrNull?.FirstIcon == icon)
            return;
        monster.Brenx.FirstIcon = icon;
        monster.BrenxChanged();
    }

    static BrenxTitleTables ReadTables() => ClientFiles.Table("bRenx title tables",
        static () => BrenxTitleTables.Parse(ClientFiles.ReadMedia(BrenxTitleTables.RefVuveFile), ClientFiles.ReadMedia(BrenxTitleTables.CharacterIconsFile)),
        static () => BrenxTitleTables.Parse(null, null));
}

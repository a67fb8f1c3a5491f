/*
 * Lets items register or delete the emblem of a guild or union, with a question before and a
 * message after. AskCrest and AskCrestDelete open the question; its answer leads to Register,
 * which converts the player's picture, or to a check whether deleting is refused. Both ways end in
 * Use, which sends the request and notes the item's code name by place in crestsSent. OnUsed
 * matches the server's answer with that note and picks the closing message from the code name,
 * without looking into the bag again.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// Emblems of guild and union: the player puts a small picture into the game's folder, and an item registers it.
public sealed partial class ZyrBagItemsFeature
{
    /// <summary>Emblem items that the server hasn't answered yet, by place.</summary>
    readonly Dictionary<byte, string> crestsSent = [];

    /// <summary>
    /// Read at the first registration and then kept. A failed read leaves it null, so the next
    /// registration tries again.
    /// </summary>
    byte[]? palette;

    /// <summary>Reads a picture that the player put into the game's folder; null when there is none.</summary>
    public Func<string, byte[]?> CrestFile { get; set; } = ReadCrestFile;

    /// <summary>
    /// Null means that there is no file, while a file above MaxBytes gives an empty array, so the
    /// two cases stay apart and the large file isn't read. One of exactly MaxBytes is still read.
    /// </summary>
    static byte[]? ReadCrestFile(string name)
    {
        if (string.IsNullOrEmpty(ClientFiles.Root))
            return null;
        var file = new FileInfo(Path.Combine(ClientFiles.Root, name));
        // One that is too large is no emblem, whatever it holds.
        return !file.Exists ? null : file.Length > CrestPicture.MaxBytes ? [] : File.ReadAllBytes(file.FullName);
    }

    /// <summary>
    /// The line about the folder is replaced by the full path of the expected file, but only when
    /// the folder is known and the picture can't be read yet. Nothing is asked for an item without
    /// a box number, or when no box is free.
    /// </summary>
    void AskCrest(byte slot, ZyrItem item)
    {
        var number = CrestRegisterBox.BoxOf(item.Ref!.CodeName);
        if (number == 0 || FreeBox(number) is not { } box)
            return;
        // Nobody finds the game's folder by himself.
        var missing = CrestRegisterBox.FileOf(number) is { } file && ClientFiles.Root is { } folder && ReadPicture(file) == null ? Path.Combine(folder, file) : null;
        var texts = number == CrestRegisterBox.GuildBox ? CrestRegisterBox.GuildLines : CrestRegisterBox.UnionLines;
        Ask(box, number, CrestRegisterBox.Width, CrestRegisterBox.Height, CrestRegisterBox.FromCentreX, CrestRegisterBox.FromCentreY,
            [.. texts.Select((text, i) => CrestLine(box, text, CrestRegisterBox.TextY[i], text.Key is CrestRegisterBox.GuildFolderKey or CrestRegisterBox.UnionFolderKey ? missing : null))],
            CrestRegisterBox.Buttons, answer =>
            {
                // Any other answer leaves item and emblem as they are.
                if (answer == 1)
                    Register(number, slot, item);
            });
    }

    void Register(int number, byte slot, ZyrItem item)
    {
        // Read when the player answers and not when the box opens, because the emblems may change
        // while he thinks.
        var (guild, union) = Emblems();
        if (CrestRegisterBox.Overlaps(number, guild, union))
        {
            Tell(CrestRegisterBox.OverlapKey, CrestRegisterBox.OverlapFallback);
            return;
        }
        var result = CrestBitmap.Convert(ReadPicture(CrestRegisterBox.FileOf(number)!), palette ??= ReadPalette(), out var crest);
        // Message and request are decided apart: a text is told whenever ResultKey has one, but
        // only Ok sends something.
        if (CrestRegisterBox.ResultKey(result) is { } reason)
            Tell(reason, result == CrestBitmap.NoFile ? CrestRegisterBox.FailFallback : CrestRegisterBox.ErrorFallback);
        // The bag may have changed while the box was open, so the place must still hold the same
        // kind of item or nothing is sent.
        if (result == CrestBitmap.Ok && StillHolds(slot, item.RefItemId)?.Ref is { } row)
            Use(slot, row, CrestRegisterBox.Request(slot, row.Type, crest));
    }

    void AskCrestDelete(byte slot, ZyrItem item)
    {
        var number = CrestDeleteBox.BoxOf(item.Ref!.CodeName);
        if (number == 0 || FreeBox(number) is not { } box)
            return;
        var isGuilds = number == CrestDeleteBox.GuildBox;
        var text = isGuilds ? box.Text(CrestDeleteBox.GuildTextKey, CrestDeleteBox.GuildTextFallback) : box.Text(CrestDeleteBox.UnionTextKey, CrestDeleteBox.UnionTextFallback);
        Ask(box, number, CrestDeleteBox.Width, CrestDeleteBox.Height, CrestDeleteBox.FromCentreX, CrestDeleteBox.FromCentreY,
            [Line(text, CrestDeleteBox.TextX, CrestDeleteBox.TextY, CrestDeleteBox.TextWidth, CrestDeleteBox.TextHeight)], CrestDeleteBox.Buttons, answer =>
            {
                var (guild, union) = Emblems();
                // The refusal has three outcomes: a key is told to the player, null sends the
                // request, and an empty text does nothing at all.
                var refusal = CrestDeleteBox.Refusal(number, answer, guild, union);
                if (!string.IsNullOrEmpty(refusal))
                    Tell(refusal, isGuilds ? CrestDeleteBox.GuildErrorFallback : CrestDeleteBox.UnionErrorFallback);
                else if (refusal == null && StillHolds(slot, item.RefItemId)?.Ref is { } row)
                    Use(slot, row, InventoryProtocol.Use(slot, row.Type));
            });
    }

    void Use(byte slot, RefObject item, Packet request)
    {
        // Only a request that really went out is noted, since no answer would ever remove the
        // others. A second one for the same place replaces the first.
        if (World.TrySend(request))
            crestsSent[slot] = item.CodeName;
    }

    void OnUsed(Packet packet)
    {
        // While no emblem item is awaited, the packet isn't even read.
        if (crestsSent.Count == 0)
            return;
        var use = InventoryProtocol.ReadUse(packet);
        // The place is taken only from a successful answer. A failure can't be matched to one
        // request here, so all notes are dropped.
        if (!use.Success)
            crestsSent.Clear();
        // Remove runs before the type is checked, so the note for that place is gone even when the
        // type doesn't fit and no message follows.
        if (!use.Success || !crestsSent.Remove(use.Slot, out var code) || new TypeId(use.TypeId) is not { IsEtc: true, T3: 12, T4: 2 })
            return;
        // A deletion is told as a note, 0 tells nothing, and any other value is the number of a
        // box. In that box the heading is put before the information, so it takes TextY[0] and the
        // other lines follow from TextY[1].
        var after = CrestCompleteBox.AfterUse(code);
        if (after is CrestCompleteBox.GuildDeleted or CrestCompleteBox.UnionDeleted)
            TellDeleted(CrestCompleteBox.DeletedKey(after == CrestCompleteBox.GuildDeleted));
        else if (after != 0 && FreeBox(after) is { } box)
            Ask(box, after, CrestCompleteBox.Width, CrestCompleteBox.Height, CrestRegisterBox.FromCentreX, CrestRegisterBox.FromCentreY,
                [.. CrestCompleteBox.Information.Prepend(CrestCompleteBox.Heading(after == CrestCompleteBox.GuildBox)).Select((text, i) => CrestLine(box, text, CrestCompleteBox.TextY[i]))],
                CrestCompleteBox.Buttons, static _ => { });
    }

    void TellDeleted((string Key, string Fallback) text)
    {
        var said = World.Text(text.Key, text.Fallback) ?? "";
        // Without a handler for titled notes the text is shown in a plain note box, and the title
        // is left out.
        if (TitledNote != null)
            TitledNote(World.Text(CrestRegisterBox.TitleKey, "Confirmation window"), said);
        else
            World.NoteBox(said);
    }

    /// <summary>Revisions of the emblems that guild and union have; 0 for none.</summary>
    (uint Guild, uint Union) Emblems() => (World.Models.Guild.CrestRevision, World.Models.Guild.UnionCrestRevision);

    void Tell(string key, string fallback) => World.SystemLine(World.Text(key, fallback), type: (byte)0);

    /// <param name="instead">What stands there in place of the game's text.</param>
    static BoxLine CrestLine(PcItemBox box, (string Key, string Fallback) text, int y, string? instead = null) =>
        Line(instead ?? box.Text(text.Key, text.Fallback), CrestRegisterBox.TextX, y, CrestRegisterBox.TextWidth, CrestRegisterBox.TextHeight);

    /// <summary>
    /// A failed read is logged and then counts as a missing picture, so AskCrest shows the path and
    /// Register passes null to the conversion.
    /// </summary>
    byte[]? ReadPicture(string name)
    {
        try
        {
            return CrestFile(name);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] crest file {name}: {failure.Message}");
            return null;
        }
    }

    /// <summary>
    /// A failure gives null instead of an exception, so Register goes on and the outcome depends on
    /// what Convert returns.
    /// </summary>
    static byte[]? ReadPalette()
    {
        try
        {
            return ClientFiles.ReadMedia(CrestRegisterBox.PaletteFile);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {CrestRegisterBox.PaletteFile}: {failure.Message}");
            return null;
        }
    }
}

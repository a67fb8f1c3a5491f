/*
 * Holds the layout, texts and decisions of the boxes that register an emblem, delete one and
 * confirm a registration; drawing and sending are left to the caller. An item's code leads to a
 * box number through BoxOf, and that number then selects the file, the overlap check or the
 * refusal. For registering, the result of CrestBitmap.Convert goes through ResultKey, and a good
 * crest goes into Request. After an item is used, AfterUse maps the same item codes to a
 * completion box or a deletion mark. Texts are keys paired with an English fallback.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Asks whether to register an emblem, for the item that does so.</summary>
public static class CrestRegisterBox
{
    /// <summary>
    /// Box numbers differ across the three classes (21 and 24 here, 22 and 25 for deleting, 26 and
    /// 27 for completion), so a number alone tells which box is meant. BoxOf uses 0 for none, which
    /// therefore can't be a box.
    /// </summary>
    public const int GuildBox = 21, UnionBox = 24;
    public const int Width = 460, Height = 210, FromCentreX = -154, FromCentreY = -74, TextX = 50, TextWidth = 359, TextHeight = 15;
    public const string TitleKey = "UIIT_STT_CONFIRM_BOX", GuildCode = "ITEM_ETC_GUILD_CREST_USER", UnionCode = "ITEM_ETC_UNION_CREST_USER";

    /// <summary>What the player puts into the game's folder, and the colours of emblems.</summary>
    public const string GuildFile = "guildmark.bmp", UnionFile = "unionmark.bmp", PaletteFile = "mirel.dat";
    public const string GuildFolderKey = "UIIT_MSG_GUILD_USER_CREST_FOLDER", UnionFolderKey = "UIIT_MSG_UNION_USER_CREST_FOLDER";
    public const string OverlapKey = "UIIT_MSG_CREST_REGISTER_OVERLAP",
        OverlapFallback = "Emblem is already registered. Please delete the existing emblem and register a new one.";
    /// <summary>
    /// ResultKey returns FailKey for NoFile and ErrorKey for BadFormat, but only the key, so the
    /// caller has to pair it with the matching fallback.
    /// </summary>
    public const string FailKey = "UIIT_MSG_CREST_REGISTER_FAIL", FailFallback = "There is no file. Please check the install path and file name.";
    public const string ErrorKey = "UIIT_MSG_CREST_REGISTER_ERROR",
        ErrorFallback = "The file does not follow the format. Please check the size and format.";

    /// <summary>Tops of the lines.</summary>
    public static readonly IReadOnlyList<int> TextY = [51, 68, 85, 122];

    /// <summary>
    /// Four lines for the four tops in TextY, matched by position: the question comes last, at 122,
    /// set apart from the three lines above it. A line added here needs a top there.
    /// </summary>
    public static readonly IReadOnlyList<(string Key, string Fallback)> GuildLines =
    [
        ("UIIT_MSG_GUILD_USER_CREST", "Please use the format below to register desired guild emblem file."),
        ("UIIT_MSG_GUILD_USER_CREST_FILE", "(file size is 16 x 16 and format is 24 Bit Bitmap.)"),
        (GuildFolderKey, "Kestrava install path/guildmark.bmp"),
        ("UIIT_MSG_GUILD_CREST_REGISTER", "Register guild emblem?"),
    ];

    /// <summary>
    /// Also four lines, since both lists share TextY; this one has no line about size and format.
    /// </summary>
    public static readonly IReadOnlyList<(string Key, string Fallback)> UnionLines =
    [
        ("UIIT_MSG_UNION_USER_CREST", "Please use the format below to register desired union emblem file."),
        (UnionFolderKey, "Kestrava install path/unionmark.bmp"),
        ("UIIT_CTL_UNION_CREST_REGISTER", "Register union emblem."),
        ("UIIT_MSG_UNION_CREST_REGISTER", "Register union emblem?"),
    ];

    /// <summary>
    /// Taking 152 and 232 as left edges and 76 as the width, the pair spans 152 to 308 and centres
    /// on 230, half of Width.
    /// </summary>
    public static readonly IReadOnlyList<BoxButton> Buttons =
        [new(200, 152, 159, 76, 24, YesNoText.YesKey, YesNoText.Yes, null, 1), new(201, 232, 159, 76, 24, YesNoText.NoKey, YesNoText.No, null, 0)];

    /// <summary>0 for an item that has none.</summary>
    public static int BoxOf(string? itemCode) => itemCode switch { GuildCode => GuildBox, UnionCode => UnionBox, _ => 0 };
    /// <summary>
    /// Gives null for any other number, the delete boxes 22 and 25 included.
    /// </summary>
    public static string? FileOf(int box) => box switch { GuildBox => GuildFile, UnionBox => UnionFile, _ => null };

    /// <summary>Whether there is one already.</summary>
    public static bool Overlaps(int box, uint guildCrest, uint unionCrest) => box switch { GuildBox => guildCrest != 0, UnionBox => unionCrest != 0, _ => false };

    /// <summary>What the player is told of a picture that can't be an emblem; null when it can.</summary>
    /// <param name="result">Of <see cref="CrestBitmap.Convert"/>.</param>
    public static string? ResultKey(int result) => result switch { CrestBitmap.NoFile => FailKey, CrestBitmap.BadFormat => ErrorKey, _ => null };

    /// <summary>Uses the item with the emblem.</summary>
    public static Packet Request(byte slot, TypeId type, byte[]? crest)
    {
        // Convert makes exactly 16 × 16 = 256 bytes when it succeeds and null otherwise, so a
        // failed conversion that gets this far throws before a packet is made.
        if (crest is not { Length: CrestBitmap.Size })
            throw new ArgumentException("a crest is 256 indices", nameof(crest));
        // The item's slot and type are written first and the 256 indices after them, so the order
        // of these two calls is the layout of the packet.
        var packet = InventoryProtocol.Use(slot, type);
        packet.WriteUInt8Array(crest);
        return packet;
    }
}

/// <summary>Asks whether to delete an emblem, for the item that does so.</summary>
public static class CrestDeleteBox
{
    public const int GuildBox = 22, UnionBox = 25;
    /// <summary>
    /// The offsets are half the size, -308 / 2 = -154 and -148 / 2 = -74, which puts the box's
    /// middle on the centre; a change of size needs new offsets.
    /// </summary>
    public const int Width = 308, Height = 148, FromCentreX = -154, FromCentreY = -74, TextX = 0, TextY = 52, TextWidth = 300, TextHeight = 12;
    public const string TitleKey = CrestRegisterBox.TitleKey, GuildCode = "ITEM_ETC_GUILD_CREST_DELETE", UnionCode = "ITEM_ETC_UNION_CREST_DELETE";
    public const string GuildTextKey = "UIIT_MSG_GUILD_CREST_DELETE", GuildTextFallback = "Delete guild emblem?";
    public const string UnionTextKey = "UIIT_MSG_UNION_CREST_DELETE", UnionTextFallback = "Delete union emblem?";
    /// <summary>
    /// Refusal picks this key when the answer is 1 and the guild's crest is 0, the value that
    /// stands for no emblem.
    /// </summary>
    public const string GuildErrorKey = "UIIT_MSG_GUILD_DELETE_ERROR", GuildErrorFallback = "No guild emblem to be deleted.";
    public const string UnionErrorKey = "UIIT_MSG_UNION_DELETE_ERROR", UnionErrorFallback = "No union emblem to be deleted.";

    public static readonly IReadOnlyList<BoxButton> Buttons =
        [new(200, 72, 99, 76, 24, YesNoText.YesKey, YesNoText.Yes, null, 1), new(201, 152, 99, 76, 24, YesNoText.NoKey, YesNoText.No, null, 0)];

    /// <summary>0 for an item that has none.</summary>
    public static int BoxOf(string? itemCode) => itemCode switch { GuildCode => GuildBox, UnionCode => UnionBox, _ => 0 };

    /// <summary>Why nothing can be deleted; null when it can, empty when nothing was asked for.</summary>
    public static string? Refusal(int box, int answer, uint guildCrest, uint unionCrest) => (box, answer) switch
    {
        (GuildBox, 1) => guildCrest == 0 ? GuildErrorKey : null,
        (UnionBox, 1) => unionCrest == 0 ? UnionErrorKey : null,
        _ => "",
    };
}

/// <summary>Says that an emblem is registered.</summary>
public static class CrestCompleteBox
{
    /// <summary>
    /// The deletion marks are negative so that AfterUse can return them beside box numbers and 0
    /// without a clash.
    /// </summary>
    public const int GuildBox = 26, UnionBox = 27, GuildDeleted = -1, UnionDeleted = -2;
    public const int Width = CrestRegisterBox.Width, Height = CrestRegisterBox.Height;

    /// <summary>Tops of the heading and the lines.</summary>
    public static readonly IReadOnlyList<int> TextY = [55, 90, 107, 124, 141];

    /// <summary>
    /// With 192 as left edge and 76 as width, the single button centres on 230, half of Width.
    /// </summary>
    public static readonly IReadOnlyList<BoxButton> Buttons = [new(200, 192, 159, 76, 24, "UIIT_CTL_CONFIRM", "Confirm", null, 1)];

    /// <summary>
    /// These four take the last four tops of TextY, 90 to 141; the first, 55, belongs to the
    /// heading.
    /// </summary>
    public static readonly IReadOnlyList<(string Key, string Fallback)> Information =
    [
        ("UIIT_MSG_CREST_REGISTER_INFORMATION_01", "[Notice]For the emblem to show up in game after the emblem"),
        ("UIIT_MSG_CREST_REGISTER_INFORMATION_02", "has been registered to the server, a few minutes may be needed."),
        ("UIIT_MSG_CREST_REGISTER_INFORMATION_03", "Even if emblem does not change after it has completely registered"),
        ("UIIT_MSG_CREST_REGISTER_INFORMATION_04", "successfully, please wait."),
    ];

    public static (string Key, string Fallback) Heading(bool guild) => guild
        ? ("UIIT_MSG_GUILD_CREST_REGISTER_COMPLETE", "Registering guild emblem successful.")
        : ("UIIT_MSG_UNION_CREST_REGISTER_COMPLETE", "Registering union emblem successful.");

    public static (string Key, string Fallback) DeletedKey(bool guild) => guild
        ? ("UIIT_MSG_GUILD_CREST_DELETE_COMPLETE", "Guild emblem has been deleted.")
        : ("UIIT_MSG_UNION_CREST_DELETE_COMPLETE", "Union emblem has been deleted.");

    /// <summary>What follows the use of an item: a box, that an emblem is gone, or nothing (0).</summary>
    public static int AfterUse(string? itemCode) => itemCode switch
    {
        CrestRegisterBox.GuildCode => GuildBox,
        CrestRegisterBox.UnionCode => UnionBox,
        CrestDeleteBox.GuildCode => GuildDeleted,
        CrestDeleteBox.UnionCode => UnionDeleted,
        _ => 0,
    };
}

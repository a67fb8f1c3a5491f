using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Titles that the server gives or sells to players, to stand over their names: that of a berserk level ("vuve"), or a
/// written one. Colours are 0xAARRGGBB.
/// </summary>
public static class VuveTitleProtocol
{
    // Mine.
    public const ushort List = 0xAA02, Current = 0xAA03, Set = 0xAA35, Deleted = 0xAA45, NoConfirm = 0xAA99;

    // What others see.
    public const ushort CharTitle = 0xAA0F, CharIcons = 0xAA27, MonsterMarks = 0xAA41;

    public const ushort RequestSet = 0x7488, RequestDelete = 0x7489, RequestBuy = 0x74F4;

    public const byte LevelNone = 0, LevelWritten = 0xFF;

    /// <summary>Flags of what is bought.</summary>
    public const byte BuyTitle = 1, BuyColor = 2;

    public const int MaxTitles = 300, MaxShown = 4096, MaxMarks = 1000;

    /// <summary>Longest written titles in bytes: from the server, and back to it.</summary>
    public const int MaxRaw = 128, MaxRequestBytes = 64;

    /// <summary>Most characters of a title to buy.</summary>
    public const int MaxBuyText = 64;

    /// <summary>Of a title that is tried on without a colour.</summary>
    public const uint DefaultColor = 0xFFFFE65B;

    /// <summary>Least seconds between two requests of a kind.</summary>
    public const double GapSeconds = 1;

    public const string TitleMissing = "BRENX_NEW_VUVE_BUY_TITLE_REQUIRED_ERROR", ColorMissing = "BRENX_NEW_VUVE_BUY_COLOR_REQUIRED_ERROR";

    const int MaxBuyBytes = byte.MaxValue;
    const uint Rgb = 0xFFFFFF;

    /// <summary>Colours (0xRRGGBB) that can be bought, in rows from light to deep.</summary>
    public static readonly IReadOnlyList<IReadOnlyList<uint>> BuyColors =
    [
        [0xFFF200, 0xF4D3B3, 0xFFC50B, 0xF4B3B8, 0xF4A8B2, 0xF4C3E3, 0xF2B6F2, 0xCDACEF, 0xBDE6F4, 0xABD4EF, 0xA2A7F4, 0x95EFE7, 0xD3F49D, 0xAFEFB7, 0x9CEFC5, 0xC3996B, 0xF1F1F2],
        [0xFFEA02, 0xF4C899, 0xFDB30F, 0xF3999E, 0xEB909B, 0xEEABD7, 0xE19DE1, 0xB590D9, 0xA3DBF1, 0x92C4E6, 0x8E93E3, 0x7BE2DA, 0xC7EC8D, 0x9AE5A4, 0x81D8AD, 0xAC855C, 0xCDCDCE],
        [0xFFE603, 0xF5C28C, 0xFBA911, 0xF28B91, 0xE6848F, 0xEB9FD0, 0xD890D8, 0xA881CE, 0x95D6EF, 0x85BBE1, 0x8388DA, 0x6EDCD3, 0xC0E884, 0x8FDF9A, 0x73CBA0, 0x9F7A54, 0xBBB9BA],
        [0xFFE204, 0xF5BC7E, 0xFA9F13, 0xF27D83, 0xE17783, 0xE892CA, 0xCF83CE, 0x9B72C2, 0x87D0ED, 0x78B2DC, 0x797DD1, 0x60D5CC, 0xB9E37C, 0x84DA90, 0x64BF93, 0x936F4C, 0xA8A6A7],
        [0xFFDE05, 0xF5B670, 0xF99515, 0xF16F76, 0xDC6A76, 0xE585C3, 0xC676C5, 0x8E63B7, 0x79CBEB, 0x6AA9D8, 0x6E72C8, 0x52CEC5, 0xB3DF73, 0x79D486, 0x56B286, 0x866444, 0x959394],
        [0xFFDA06, 0xF5B063, 0xF78B17, 0xF06168, 0xD75D6A, 0xE278BD, 0xBD69BC, 0x8154AB, 0x6BC5E9, 0x5DA1D3, 0x6367BF, 0x45C8BE, 0xACDB6A, 0x6ECF7C, 0x48A679, 0x7A593C, 0x828081],
        [0xFFD607, 0xF5AA55, 0xF6811A, 0xF0545A, 0xD2515E, 0xDF6CB6, 0xB45CB3, 0x7445A0, 0x5EBFE7, 0x5098CE, 0x595CB5, 0x37C1B8, 0xA5D662, 0x63C972, 0x399A6C, 0x6D4E34, 0x6F6C6D],
        [0xFFD108, 0xF5A447, 0xF5781C, 0xEF464D, 0xCD4452, 0xDC5FB0, 0xAB4EAA, 0x683694, 0x50BAE6, 0x438FC9, 0x4E52AC, 0x29BAB1, 0x9FD259, 0x58C468, 0x2B8D5F, 0x61442C, 0x5C595A],
        [0xFFCD09, 0xF69E39, 0xF46E1E, 0xEE383F, 0xC83745, 0xD952A9, 0xA241A0, 0x5B2789, 0x42B4E4, 0x3586C5, 0x4347A3, 0x1BB3AA, 0x98CE50, 0x4DBE5E, 0x1D8152, 0x543924, 0x494647],
        [0xFFC90A, 0xF6982C, 0xF26420, 0xEE2A32, 0xC32B39, 0xD646A3, 0x993497, 0x4E187D, 0x34AFE2, 0x287EC0, 0x393C9A, 0x0EADA3, 0x92C948, 0x42B954, 0x0E7445, 0x482E1C, 0x363233],
        [0xFFC50B, 0xF6921E, 0xF15A22, 0xED1C24, 0xBE1E2D, 0xD3399C, 0x90278E, 0x410972, 0x26A9E0, 0x1B75BB, 0x2E3191, 0x00A69C, 0x8BC53F, 0x37B34A, 0x006838, 0x3B2314, 0x231F20],
    ];

    /// <param name="Level">Of berserk, or <see cref="LevelWritten"/>.</param>
    /// <param name="Text">Empty for the title of a level.</param>
    public readonly record struct Title(byte Level, uint Color, string Text)
    {
        public bool IsNone => Level == LevelNone;
        public bool IsWritten => Level == LevelWritten;

        /// <summary>On one line: the server knows it only with the line breaks that it may have.</summary>
        public string Shown => PacketText.OneLine(Text);

        /// <summary>Whatever its colour.</summary>
        public bool SameAs(Title other) => Level == other.Level && Text == other.Text;
    }

    /// <summary>False, with an empty list, for a damaged packet.</summary>
    /// <param name="noConfirm">Titles are bought without a question.</param>
    public static bool TryReadList(Packet packet, List<Title> titles, out bool noConfirm)
    {
        titles.Clear();
        noConfirm = false;
        if (packet.RemainingRead() < 1 + sizeof(uint))
            return false;
        var flag = packet.ReadUInt8();
        var count = packet.ReadUInt32();
        if (count > MaxTitles)
            return false;
        for (var i = 0; i < count; i++)
        {
            if (!TryReadCurrent(packet, out var title))
            {
                titles.Clear();
                return false;
            }
            if (!title.IsNone)
                titles.Add(title);
        }
        noConfirm = flag == 1;
        return true;
    }

    /// <param name="title">Of level 0 when the player wears none.</param>
    public static bool TryReadCurrent(Packet packet, out Title title)
    {
        title = default;
        if (packet.RemainingRead() < 1 + sizeof(uint))
            return false;
        var (level, color, text) = (packet.ReadUInt8(), packet.ReadUInt32(), "");
        if (level == LevelWritten && !packet.TryReadText(MaxRaw, out text, lines: true))
            return false;
        title = new(level, BrenxTitleText.Opaque(color), text);
        return true;
    }

    public static bool TryReadSet(Packet packet, out Title title) => TryReadCurrent(packet, out title) && !title.IsNone;

    /// <param name="title">Without its colour.</param>
    public static bool TryReadDeleted(Packet packet, out Title title)
    {
        title = default;
        if (packet.RemainingRead() < 1)
            return false;
        var (level, text) = (packet.ReadUInt8(), "");
        if (level == LevelWritten && !packet.TryReadText(MaxRaw, out text, lines: true))
            return false;
        title = new(level, 0, text);
        return true;
    }

    public static bool TryReadCharTitle(Packet packet, out uint id, out Title title)
    {
        (id, title) = (0, default);
        if (packet.RemainingRead() < sizeof(uint) + 1 + sizeof(uint))
            return false;
        id = packet.ReadUInt32();
        var (level, color) = (packet.ReadUInt8(), packet.ReadUInt32());
        // The text stands there for every level.
        if (!packet.TryReadText(MaxRaw, out var text))
            return false;
        title = new(level, BrenxTitleText.Opaque(color), level == LevelWritten ? text : "");
        return true;
    }

    public static bool TryReadCharIcons(Packet packet, out uint id, out uint icon, out uint icon2)
    {
        (id, icon, icon2) = (0, 0, 0);
        if (packet.RemainingRead() < 3 * sizeof(uint))
            return false;
        (id, icon, icon2) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
        return true;
    }

    /// <param name="marks">Kinds of monsters with their icons, 0 for none.</param>
    public static bool TryReadMarks(Packet packet, List<(uint RefObjId, uint Icon)> marks)
    {
        marks.Clear();
        if (packet.RemainingRead() < sizeof(uint) || packet.ReadUInt32() is var count && (count > MaxMarks || packet.RemainingRead() < count * 2 * sizeof(uint)))
            return false;
        for (var i = 0; i < count; i++)
            marks.Add((packet.ReadUInt32(), packet.ReadUInt32()));
        return true;
    }

    public static bool TryReadNoConfirm(Packet packet, out bool noConfirm)
    {
        var isThere = packet.RemainingRead() > 0;
        noConfirm = isThere && packet.ReadUInt8() == 1;
        return isThere;
    }

    /// <summary>Puts a title on.</summary>
    /// <returns>Null for a written title that is too long or empty.</returns>
    public static Packet? SetRequest(Title title) => Request(RequestSet, title);
    public static Packet TakeOff() => Request(RequestSet, default)!;
    public static Packet? DeleteRequest(Title title) => title.IsNone ? null : Request(RequestDelete, title);

    /// <param name="rgb">0 for no colour.</param>
    /// <returns>Null for nothing to buy, and for a title that the server can't write.</returns>
    public static Packet? BuyRequest(string? text, uint rgb)
    {
        rgb &= Rgb;
        if (BrenxTitleText.Encode(text) is not { Length: <= MaxBuyBytes } bytes || bytes.Length == 0 && rgb == 0)
            return null;
        var packet = new Packet(RequestBuy);
        packet.WriteUInt8((bytes.Length > 0 ? BuyTitle : 0) | (rgb != 0 ? BuyColor : 0));
        if (bytes.Length > 0)
            WriteText(packet, bytes);
        if (rgb != 0)
            packet.WriteUInt32(rgb);
        return packet;
    }

    /// <summary>The key of what is missing for a purchase, or null.</summary>
    /// <param name="colors">Colours are sold at all.</param>
    /// <param name="colorAlone">A colour is sold without a title.</param>
    /// <param name="titleAlone">A title is sold without a colour.</param>
    public static string? BuyError(string? text, uint rgb, bool colors, bool colorAlone, bool titleAlone) =>
        string.IsNullOrEmpty(text) && !(colors && colorAlone) ? TitleMissing :
        (rgb & Rgb) == 0 && colors && !titleAlone ? ColorMissing : null;

    /// <summary>The picture of one of <see cref="BuyColors"/>.</summary>
    public static string ColorPicture(uint rgb) => $@"interface\vuve\colors\color_{rgb & Rgb:x6}.ddj";

    static Packet? Request(ushort opcode, Title title)
    {
        var bytes = title.IsWritten ? BrenxTitleText.Encode(title.Text) : null;
        if (title.IsWritten && bytes is not { Length: > 0 and <= MaxRequestBytes })
            return null;
        var packet = new Packet(opcode);
        packet.WriteUInt8(title.Level);
        if (bytes != null)
            WriteText(packet, bytes);
        return packet;
    }

    static void WriteText(Packet packet, byte[] bytes)
    {
        packet.WriteUInt16(bytes.Length);
        packet.WriteUInt8Array(bytes);
    }
}

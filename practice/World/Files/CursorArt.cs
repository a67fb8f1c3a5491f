/*
 * Paints a set of mouse cursors from simple shapes and writes each to a file of its own. Save
 * takes the entries of Cursors in turn: it makes a Drawing of the entry's size, lets the entry
 * paint on it, adds a dark outline and hands the finished picture to Encode. Encode reduces the
 * picture to a palette of at most 256 colours and a one-bit mask, laid out as a Windows cursor
 * resource. Arrow, Sword and Hand are shapes that several entries share.
 */
using System.Buffers.Binary;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Files;

/// <summary>Draws the client's mouse cursors and stores them as cursor resources.</summary>
public static class CursorArt
{
    const uint Edge = 0x2B1B12, Ivory = 0xF3E7CB, Steel = 0xC9D3DC, Wood = 0x9A6234, Brass = 0xE2B04A, Red = 0xC93B2E, Violet = 0x8C4FB5, Teal = 0x3FA79B, Skin = 0xEFC09A;

    /// <summary>
    /// The hot spot is in pixels from the top left and has to follow the shape: the arrow's tip
    /// lies at 2, 1.5 and its hot spot at 2, 1. Whoever moves a shape must move this too, or clicks
    /// land beside the visible tip.
    /// </summary>
    static readonly (int Id, int Width, int Height, int HotX, int HotY, Action<Drawing> Draw)[] Cursors =
    [
        (ClientCursors.DefaultId, 32, 32, 2, 1, static d => Arrow(d, Ivory)),
        (ClientCursors.RepairId, 34, 34, 11, 10, static d => d
            .Line(Wood, 4, 13, 13, 29, 29)
            .Polygon(Steel, 3, 13, 13, 3, 19, 9, 15, 13, 13, 15, 9, 19)),
        (ClientCursors.HostileId, 32, 32, 2, 1, static d => Sword(d, Steel, Red)),
        (ClientCursors.NpcTalkId, 32, 32, 2, 26, static d => d
            .Polygon(Ivory, 2, 26, 7, 17, 14, 21)
            .Ellipse(Ivory, 16, 12, 13, 9.5f)
            .Ellipse(Wood, 10.5f, 12, 1.8f, 1.8f).Ellipse(Wood, 16, 12, 1.8f, 1.8f).Ellipse(Wood, 21.5f, 12, 1.8f, 1.8f)),
        (ClientCursors.ItemId, 32, 32, 9, 6, static d => Hand(d, 0, 0)),
        (ClientCursors.ItemHeldId, 32, 31, 9, 4, static d => Hand(d, 5, 5)),
        (ClientCursors.PkTargetId, 32, 32, 2, 1, static d => Sword(d, 0xB9A3D6, Violet)),
        (ClientCursors.GateId, 32, 32, 0, 0, static d =>
        {
            // The shift moves the tip to 0.5, 0, which is why the hot spot here is 0, 0, and
            // leaves more room for the ring at the lower right.
            Arrow(d, Ivory, -1.5f);
            d.Ring(Teal, 22, 22, 6.5f, 3).Ellipse(0xC9F2EA, 22, 22, 3, 3);
        }),
        (ClientCursors.StallId, 32, 32, 15, 15, static d => d
            .Ellipse(Wood, 16, 20, 11, 9.5f).Polygon(Wood, 11, 12, 21, 12, 24, 6, 19, 8, 16, 5, 13, 8, 8, 6)
            .Line(Brass, 2.4f, 10, 12.5f, 22, 12.5f).Ellipse(Brass, 16, 21, 4.6f, 4.6f).Ellipse(0xFFE08A, 16, 21, 2.2f, 2.2f)),
        (ClientCursors.PickId, 32, 32, 0, 0, static d =>
        {
            Arrow(d, Ivory, -1.5f);
            d.Line(Brass, 3.4f, 22, 16, 22, 28).Line(Brass, 3.4f, 16, 22, 28, 22);
        }),
        (ClientCursors.SocketPunchId, 32, 32, 3, 22, static d => d
            .Polygon(Steel, 3, 22, 15, 12.5f, 18.5f, 16).Line(Wood, 7, 18, 13, 26, 6).Line(Brass, 6, 16.6f, 14.2f, 17.4f, 13.4f)),
        (ClientCursors.SocketRemoveId, 32, 32, 2, 1, static d =>
        {
            Arrow(d, Ivory);
            d.Polygon(Teal, 22, 15, 28, 21, 22, 28, 16, 21).Line(Red, 3, 16, 28, 28, 15);
        }),
    ];

    /// <summary>Writes one file per cursor, named by its id.</summary>
    public static void Save(string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var cursor in Cursors)
        {
            var drawing = new Drawing(cursor.Width, cursor.Height);
            cursor.Draw(drawing);
            // The outline comes after all shapes, as it surrounds what is drawn by then, and
            // before Picture, which reads the points as they are.
            File.WriteAllBytes(Path.Combine(folder, $"{cursor.Id}.cursor"), Encode(drawing.Outline(Edge, 1).Picture(), cursor.HotX, cursor.HotY));
        }
    }

    static void Arrow(Drawing d, uint color, float shift = 0) =>
        d.Polygon(color, 2 + shift, 1.5f + shift, 19 + shift, 14 + shift, 11.5f + shift, 14.8f + shift, 15.5f + shift, 23 + shift, 11.8f + shift, 24.8f + shift, 8 + shift, 16.6f + shift, 2.6f + shift, 21.5f + shift);

    /// <summary>
    /// The blade's tip is where the arrow's is, so both share a hot spot. The grip colour also goes
    /// to the pommel.
    /// </summary>
    static void Sword(Drawing d, uint blade, uint grip) => d
        .Polygon(blade, 2, 1.5f, 7.5f, 3, 20.5f, 16, 16.5f, 20, 3.5f, 7)
        .Line(grip, 3.4f, 22.5f, 13.5f, 13.5f, 22.5f).Line(Wood, 4, 19.5f, 19.5f, 26, 26).Ellipse(grip, 27, 27, 2.6f, 2.6f);

    /// <param name="closed">How far the fingers are drawn in, in pixels.</param>
    /// <param name="up">How much higher the hand stands.</param>
    static void Hand(Drawing d, float closed, float up)
    {
        // With 5 and 5 this is 0: the fingertips stay where they are in the open hand while the
        // palm rises from 20 to 15, so the fingers get shorter and the hand looks closed.
        var tips = closed - up;
        d.Line(Skin, 4.4f, 9, 6 + tips, 11, 18 - up).Line(Skin, 4.4f, 14, 4.5f + tips, 15, 16 - up).Line(Skin, 4.4f, 19, 5.5f + tips, 19, 17 - up)
            .Line(Skin, 4, 23.4f, 9 + closed / 2 - up, 22.5f, 18 - up)
            .Ellipse(Skin, 16.5f, 20 - up, 8, 7).Line(Skin, 4.4f, 5.5f + closed / 2, 16 - up, 11, 22 - up)
            .Polygon(Wood, 10, 25 - up, 23.5f, 25 - up, 24, 30 - up, 10, 30 - up);
    }

    /// <summary>Hot spot, a bitmap of 256 colours from the bottom up, and a mask of the clear pixels.</summary>
    static byte[] Encode(RgbaImage image, int hotX, int hotY)
    {
        // The palette starts behind 4 bytes of hot spot and 40 of bitmap header, the picture at 44
        // + 1024 = 1068.
        const int Colors = 256, Palette = 44, Picture = Palette + Colors * 4;
        // Rows are padded to whole groups of four bytes. A width of 34 takes 36 bytes for colours
        // and 8 for the mask, so 34 by 34 pixels make 1068 + 34 * 44 = 2564 bytes.
        int width = image.Width, height = image.Height, stride = (width + 3) / 4 * 4, maskStride = (width + 31) / 32 * 4;
        var bytes = new byte[Picture + height * (stride + maskStride)];
        void I32(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(at), value);
        // Two 16-bit numbers in one, x in the lower half: 2, 1 becomes 0x00010002.
        I32(0, hotX | hotY << 16);
        I32(4, 40);
        I32(8, width);
        // The header counts the colour rows and the mask rows together, hence twice the height.
        I32(12, height * 2);
        // One plane in the lower half, 8 bits a pixel in the upper.
        I32(16, 1 | 8 << 16);
        I32(36, Colors);

        var known = new Dictionary<int, int>();
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var pixel = image.Rgba.AsSpan((y * width + x) * 4, 4);
                var line = height - 1 - y;
                if (pixel[3] < 128)
                {
                    // The leftmost pixel is the highest bit: x = 10 sets 0x20 in the row's second
                    // byte.
                    bytes[Picture + height * stride + line * maskStride + x / 8] |= (byte)(0x80 >> x % 8);
                    continue;
                }
                // Coarser steps keep the colours within the palette.
                const int Step = 0xF8F8F8;
                // Drops the lowest three bits of each channel: 0xC9D3DC becomes 0xC8D0D8.
                var color = (pixel[0] << 16 | pixel[1] << 8 | pixel[2]) & Step;
                if (!known.TryGetValue(color, out var index))
                {
                    // Count is read before the colour is added, so indexes run from 0, and index
                    // 256 means a 257th colour, which no longer fits a byte.
                    known[color] = index = known.Count;
                    if (index == Colors)
                        throw new InvalidOperationException("too many colours for one cursor");
                    I32(Palette + index * 4, color);
                }
                bytes[Picture + line * stride + x] = (byte)index;
            }
        return bytes;
    }
}

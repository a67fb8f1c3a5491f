using System.IO.Compression;
using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

/// <summary>Pictures of the image code, in both forms that clients know.</summary>
static class ImageCodes
{
    const int Scale = 5, Margin = 2;

    static readonly string[] Letters =
    [
        "#####  #####  ####   #   #",
        "#      #      #   #  ##  #",
        "###    ####   ####   # # #",
        "#      #      # #    #  ##",
        "#      #####  #  ##  #   #",
    ];

    public static Packet Challenge(bool jpeg)
    {
        var challenge = new Packet(0x2322);
        if (jpeg)
        {
            using var picture = typeof(ImageCodes).Assembly.GetManifestResourceStream("image-code.jpg")!;
            var bytes = new byte[picture.Length];
            picture.ReadExactly(bytes);
            challenge.WriteUInt8Array(new byte[3]);
            challenge.WriteUInt8Array(bytes);
            return challenge;
        }

        var width = (Letters[0].Length + 2 * Margin) * Scale;
        var height = (Letters.Length + 2 * Margin) * Scale;
        var bits = new byte[(width * height + 31) / 32 * 4]; // whole 32-bit words, a set bit is white
        for (var i = 0; i < width * height; i++)
        {
            var (column, row) = (i % width / Scale - Margin, i / width / Scale - Margin);
            var ink = row >= 0 && row < Letters.Length && column >= 0 && column < Letters[row].Length && Letters[row][column] == '#';
            if (!ink)
                bits[i / 8] |= (byte)(1 << i % 8);
        }
        var packed = new MemoryStream();
        using (var zlib = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            zlib.Write(bits);

        challenge.WriteUInt8Array(new byte[3]);
        challenge.WriteUInt16Array([(int)packed.Length, bits.Length, width, height]);
        challenge.WriteUInt8Array(packed.ToArray());
        return challenge;
    }
}

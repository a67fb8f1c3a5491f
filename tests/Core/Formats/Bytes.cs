using System.Text;

namespace ZyrMobile.Tests.Core.Formats;

/// <summary>Lays out file bytes by hand: numbers little-endian by their type, plain text as it is.</summary>
static class Bytes
{
    public static byte[] Of(params object[] parts)
    {
        var file = new MemoryStream();
        foreach (var part in parts)
            file.Write(part switch
            {
                byte value => [value],
                ushort value => BitConverter.GetBytes(value),
                short value => BitConverter.GetBytes(value),
                int value => BitConverter.GetBytes(value),
                uint value => BitConverter.GetBytes(value),
                float value => BitConverter.GetBytes(value),
                string value => Encoding.Latin1.GetBytes(value),
                byte[] value => value,
                float[] values => [.. values.SelectMany(BitConverter.GetBytes)],
                _ => throw new ArgumentException(part.GetType().Name),
            });
        return file.ToArray();
    }

    /// <summary>A text with its length in front.</summary>
    public static byte[] Text(string text) => Of(text.Length, text);

    /// <summary>A signature and up to eight sections; an empty one is left out.</summary>
    public static byte[] Sections(string signature, params byte[][] sections)
    {
        var at = 44;
        var offsets = new object[8];
        for (var i = 0; i < 8; i++)
        {
            var length = i < sections.Length ? sections[i].Length : 0;
            offsets[i] = length == 0 ? 0 : at;
            at += length;
        }
        return Of([signature, .. offsets, .. sections]);
    }
}

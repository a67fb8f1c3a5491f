/*
 * Turns bytes into lighting profiles keyed by id, and separately unpacks a clock word into a date.
 * Parse hands one forward-moving reader to ReadProfile, which passes it to ReadGraph for each
 * curve, so a read left out or added shifts all that follows.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>The lighting profiles that terrain blocks name by their ids, and the server's clock.</summary>
public static class EnvironmentFile
{
    public const string Signature = "QVDVENVI";

    const int ColorParts = 3, ValueParts = 1;

    public static Dictionary<ushort, EnvProfile> Parse(byte[] data)
    {
        var reader = new ZyrBinaryReader(data);
        reader.CheckSignature(Signature);
        var profiles = new Dictionary<ushort, EnvProfile>();
        var count = reader.U16();
        // Read only to move past it; the profiles start behind this string.
        reader.String();
        for (var i = 0; i < count; i++)
        {
            var profile = ReadProfile(reader);
            // Of profiles with the same id the last one stays.
            profiles[profile.Id] = profile;
        }
        return profiles;
    }

    /// <summary>The date and time that the server packs into one word; fields out of range are brought in.</summary>
    public static DateTime UnpackServerTime(uint packed)
    {
        var year = 2000 + Bits(0, 6);
        var month = Math.Clamp(Bits(6, 4), 1, 12);
        // The day is limited last, since its bound needs year and month: 31 in month 2 of 2023
        // becomes 28. A word of 0 gives midnight on 1 January 2000.
        return new(year, month, Math.Clamp(Bits(10, 5), 1, DateTime.DaysInMonth(year, month)),
            Math.Min(Bits(15, 5), 23), Math.Min(Bits(20, 6), 59), Math.Min(Bits(26, 6), 59));

        // Minus binds tighter than &, so a count of 4 masks with 15.
        int Bits(int from, int count) => (int)(packed >> from) & (1 << count) - 1;
    }

    static EnvProfile ReadProfile(ZyrBinaryReader reader)
    {
        var id = reader.U16();
        var name = reader.String();
        reader.String();
        reader.String();
        // Initialisers run as written, so their order is the read order; sorting them would mix up
        // the curves.
        return new()
        {
            Id = id,
            Name = name,
            SunColor = ReadGraph(reader, ColorParts),
            SkyTopColor = ReadGraph(reader, ColorParts),
            DiffuseColor = ReadGraph(reader, ColorParts),
            ObjectAmbientColor = ReadGraph(reader, ColorParts),
            SunSkyColor = ReadGraph(reader, ColorParts),
            TerrainAmbientColor = ReadGraph(reader, ColorParts),
            TerrainShadowColor = ReadGraph(reader, ColorParts),
            SunGlowSize = ReadGraph(reader, ValueParts),
            SkyGradient = ReadGraph(reader, ValueParts),
            FogColor = ReadGraph(reader, ColorParts),
            FogStart = ReadGraph(reader, ValueParts),
            FogEnd = ReadGraph(reader, ValueParts),
            CloudDensity = ReadGraph(reader, ValueParts),
            SkyBottomColor = ReadGraph(reader, ColorParts),
            WaterColor = ReadGraph(reader, ColorParts),
            Graph15 = ReadGraph(reader, ValueParts),
        };
    }

    static EnvGraph ReadGraph(ZyrBinaryReader reader, int parts)
    {
        var graph = new EnvGraph();
        // A count of zero or less leaves the graph empty, and sampling it then yields no values.
        for (var left = reader.I32(); left > 0; left--)
        {
            // A key stores its values before its time; each needs its own array, as the graph
            // keeps the reference.
            var values = new float[parts];
            for (var i = 0; i < parts; i++)
                values[i] = reader.F32();
            graph.Values.Add(values);
            graph.Times.Add(reader.F32());
        }
        return graph;
    }
}

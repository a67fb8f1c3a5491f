using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Land;

/// <summary>The light of the practice land from midnight to midnight.</summary>
public static class Environment
{
    public const int ValeId = 1;

    // Night, before dawn, dawn, morning, noon, afternoon, sunset, dusk, night.
    static readonly float[] Hours = [0, 4.5f, 6, 8, 12, 16.5f, 19, 20.5f, 24];

    public static EnvProfile Vale { get; } = new()
    {
        Id = ValeId,
        Name = "vale",
        SunColor = Colors(0x000000, 0x604030, 0xFFB070, 0xFFF0D0, 0xFFFFF0, 0xFFF2D0, 0xFF9050, 0x502018, 0x000000),
        SkyTopColor = Colors(0x060A1C, 0x101A38, 0x3A5A94, 0x3C78C4, 0x2C6CC8, 0x3A74C0, 0x3E4C88, 0x141C3C, 0x060A1C),
        DiffuseColor = Colors(0x485270, 0x4A5270, 0xC09078, 0xF0DCC0, 0xFFF8E8, 0xF8E8C8, 0xD08C68, 0x545468, 0x485270),
        ObjectAmbientColor = Colors(0x707A9C, 0x707A9A, 0x80707A, 0x98989C, 0xA4A8AC, 0x9C9C9C, 0x887078, 0x707494, 0x707A9C),
        SunSkyColor = Colors(0x0A0E20, 0x382C40, 0xFFA468, 0xFFE8BC, 0xFFF8E4, 0xFFE8B8, 0xFF8848, 0x482838, 0x0A0E20),
        // Rain and snow take a fifth of full light away: so much is left that nobody loses his way, or his prey.
        TerrainAmbientColor = Colors(0x70788E, 0x727A90, 0xB89C90, 0xE4DCCC, 0xF4F0E4, 0xE8DCC4, 0xC49880, 0x747488, 0x70788E),
        TerrainShadowColor = Colors(0x04060C, 0x060810, 0x141018, 0x101418, 0x0C1014, 0x101214, 0x18100E, 0x080810, 0x04060C),
        SunGlowSize = Values(-1, -0.7f, -0.3f, -0.45f, -0.55f, -0.45f, -0.2f, -0.6f, -1),
        SkyGradient = Values(0.1f, 0, 0, 0.3f, 0.4f, 0.3f, 0, 0, 0.1f),
        FogColor = Colors(0x0E1428, 0x1C2440, 0xB89094, 0x9CBCD6, 0x98BEDC, 0xA4BACE, 0xB88078, 0x282C48, 0x0E1428),
        FogStart = Values(0.1f, 0.05f, 0.05f, 0.15f, 0.3f, 0.25f, 0.15f, 0.1f, 0.1f),
        FogEnd = Values(1, 0.95f, 0.9f, 1, 1, 1, 1, 1, 1),
        CloudDensity = Values(-0.4f, -0.2f, 0.1f, 0, -0.2f, 0, 0.2f, -0.1f, -0.4f),
        SkyBottomColor = Colors(0x121A34, 0x28304C, 0xE8B498, 0xB4D4EE, 0xB0D4F0, 0xBCD2E4, 0xE8A078, 0x343450, 0x121A34),
        WaterColor = Colors(0x283448, 0x30384C, 0xB09890, 0xD0E0E4, 0xE4F4F8, 0xD8E0DC, 0xC09484, 0x3C4258, 0x283448),
        Graph15 = Values(0, 0, 0, 0, 0, 0, 0, 0, 0),
    };

    static EnvGraph Colors(params ReadOnlySpan<int> colors)
    {
        var graph = new EnvGraph();
        foreach (var color in colors)
            graph.Values.Add([(color >> 16) / 255f, (color >> 8 & 255) / 255f, (color & 255) / 255f]);
        return AtHours(graph);
    }

    static EnvGraph Values(params ReadOnlySpan<float> values)
    {
        var graph = new EnvGraph();
        foreach (var value in values)
            graph.Values.Add([value]);
        return AtHours(graph);
    }

    static EnvGraph AtHours(EnvGraph graph)
    {
        graph.Times.AddRange(Hours.Select(hour => hour / 24));
        return graph;
    }
}

namespace ZyrMobile.Formats;

/// <summary>The light, sky and fog of a landscape over a day. Fields stand in the order of the file.</summary>
public sealed class EnvProfile
{
    public ushort Id { get; init; }
    public string Name { get; init; } = "";

    public EnvGraph SunColor { get; init; } = new();
    public EnvGraph SkyTopColor { get; init; } = new();
    public EnvGraph DiffuseColor { get; init; } = new();
    public EnvGraph ObjectAmbientColor { get; init; } = new();
    public EnvGraph SunSkyColor { get; init; } = new();
    public EnvGraph TerrainAmbientColor { get; init; } = new();
    public EnvGraph TerrainShadowColor { get; init; } = new();
    public EnvGraph SunGlowSize { get; init; } = new();
    public EnvGraph SkyGradient { get; init; } = new();
    public EnvGraph FogColor { get; init; } = new();
    public EnvGraph FogStart { get; init; } = new();
    public EnvGraph FogEnd { get; init; } = new();
    public EnvGraph CloudDensity { get; init; } = new();
    public EnvGraph SkyBottomColor { get; init; } = new();
    public EnvGraph WaterColor { get; init; } = new();
    /// <summary>Stored, but without effect.</summary>
    public EnvGraph Graph15 { get; init; } = new();
}

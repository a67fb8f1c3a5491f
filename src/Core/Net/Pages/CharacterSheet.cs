namespace ZyrMobile.Net;

/// <summary>The stats and vitals that the character's page shows.</summary>
public sealed partial class CharacterSheet
{
    /// <summary>Null until the server told them.</summary>
    public CharacterStats? Stats { get; private set; }
    public uint Hp { get; private set; }
    public uint Mp { get; private set; }

    public bool HasStats => Stats != null;
    public uint MaxHp => Stats?.MaxHp ?? 0;
    public uint MaxMp => Stats?.MaxMp ?? 0;

    public void ApplyStats(CharacterStats? stats) => Stats = stats ?? Stats;
}

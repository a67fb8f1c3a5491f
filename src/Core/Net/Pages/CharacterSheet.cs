namespace ZyrMobile.Net;

/// <summary>The stats and vitals that the character's page shows.</summary>
public sealed partial class CharacterSheet
{
    /// <summary>Null until the server told them.</summary>
    public CharacterStats? Stats { get; private set; }
    public uint Hp { get; set; }
    public uint Mp { get; set; }

    public bool HasStats => Stats != null;
    public uint MaxHp => Stats?.MaxHp ?? 0;
    public uint MaxMp => Stats?.MaxMp ?? 0;

    public void ApplyStats(CharacterStats? stats) => Stats = stats ?? Stats;

    /// <param name="me">Unique id of the player; what others have doesn't count.</param>
    public void ApplyVitals(VitalUpdate update, uint me)
    {
        if (update.UniqueId == me)
            (Hp, Mp) = (update.Hp ?? Hp, update.Mp ?? Mp);
    }
}

namespace ZyrMobile.Effects;

/// <summary>Which sounds a hit may make, in the order in which they are tried.</summary>
public static class HitSounds
{
    const string Defended = "snd_ddmg", Dealt = "snd_dmg", Critical = "snd_cridmg";
    const string Player = "PLAYER", Berserk = "VUVE", Normal = "NORMAL", Punch = "PUNCH", None = "-";

    /// <summary>Whether the one who was hit makes the sound.</summary>
    public static bool OnVictim(bool victimShell, bool hasAttacker, bool mover) => !(mover || hasAttacker && !victimShell);

    /// <returns>How many handles were filled in.</returns>
    public static int Handles(bool onVictim, bool critical, string[] handles)
    {
        if (handles.Length < 2)
            return 0;
        if (onVictim || !critical)
        {
            handles[0] = onVictim ? Defended : Dealt;
            return 1;
        }
        (handles[0], handles[1]) = (Critical, Dealt);
        return 2;
    }

    /// <param name="type">Sound type of a creature.</param>
    /// <param name="group">Word of a player's skill.</param>
    /// <param name="code">Word of a creature's skill.</param>
    /// <returns>How many keys were filled in.</returns>
    public static int Keys(
        string handle, bool player, bool berserk, string? type, string? group, string? code, string? weapon, string[] keys)
    {
        if (keys.Length < 2 || !player && string.IsNullOrEmpty(type))
            return 0;
        if (player && !berserk && handle != Critical)
        {
            keys[0] = Key(Player, handle, group);
            keys[1] = Key(Player, handle, None, Normal, weapon ?? Punch);
            return 2;
        }
        keys[0] = !player ? Key(type!, handle, code) : berserk ? Key(Player, handle, None, Berserk) : Key(Player, handle);
        return 1;
    }

    static string Key(string owner, string handle, string? skill = None, string event1 = None, string event2 = None) =>
        $"{owner}:{handle}:{(string.IsNullOrEmpty(skill) ? None : skill)}:{event1}:{event2}:{None}";
}

/// <summary>Holds a hit's sound back until its effect has begun.</summary>
public struct HitSoundClock
{
    const float Delay = 0.1f, LongestFrame = 3;

    /// <summary>Seconds.</summary>
    public float Elapsed { get; private set; }
    public bool Played { get; private set; }

    /// <returns>True once, when it is time.</returns>
    public bool Step(float seconds)
    {
        Elapsed += seconds > 0 ? Math.Min(seconds, LongestFrame) : 0;
        if (Played || Elapsed <= Delay)
            return false;
        Played = true;
        return true;
    }
}

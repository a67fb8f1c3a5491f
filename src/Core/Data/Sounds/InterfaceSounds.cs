namespace ZyrMobile.Data;

/// <summary>What buttons and windows sound like, and what tells the player something, by the words under which the game's table has their files.</summary>
public static class InterfaceSounds
{
    public const string Click = "snd_button_click", WindowOpen = "snd_window_open", WindowClose = "snd_window_close", Error = "snd_error";
    public const string Potion = "snd_potion", Quest = "snd_quest", PetCalled = "snd_cos_summon";

    /// <summary>Of alchemy: it begins, succeeds or fails.</summary>
    public const string Alchemy = "snd_elixir_use", AlchemySuccess = "snd_elixir_success", AlchemyFailure = "snd_elixir_failure";

    /// <summary>A stone was put into an item or taken out, or a hole was punched for one.</summary>
    public const string StoneIn = "snd_socket_setin", StoneOut = "snd_socket_remove", HolePunched = "snd_socket_punch";

    /// <summary>Of worn things: soon broken, broken, mended and mended after they had been broken.</summary>
    public const string NearlyBroken = "snd_eqdanger", Broken = "snd_eqbreak", Repaired = "snd_repair", Restored = "snd_revive";

    /// <summary>Somebody has reached a new level; something was put on.</summary>
    public const string LevelUp = "snd_levup", PutOn = "snd_equip";

    // Files that no word of the table leads to.

    /// <summary>A buff has ended, health runs low, an orb of rage arrives.</summary>
    public const string BuffEnds = @"ui\buf_disappear.wav", LowHealth = @"ui\alarm_sound.wav", RageOrb = @"ui\hyanget.wav";
}

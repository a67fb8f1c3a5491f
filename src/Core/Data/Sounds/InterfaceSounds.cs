namespace ZyrMobile.Data;

/// <summary>What buttons and windows sound like, and what tells the player something, by the words under which the game's table has their files.</summary>
public static class InterfaceSounds
{
    public const string Click = "snd_button_click", WindowOpen = "snd_window_open", WindowClose = "snd_window_close", Error = "snd_error";
    public const string Potion = "snd_potion", Quest = "snd_quest", PetCalled = "snd_cos_summon";

    /// <summary>Of worn things: soon broken, broken, mended and mended after they had been broken.</summary>
    public const string NearlyBroken = "snd_eqdanger", Broken = "snd_eqbreak", Repaired = "snd_repair", Restored = "snd_revive";
}

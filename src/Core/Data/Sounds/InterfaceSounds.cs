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

    /// <summary>A set of things became whole, or was broken.</summary>
    public const string SetWhole = "snd_setitem_active", SetBroken = "snd_setitem_deactive";

    /// <summary>Of the lucky machine: it rolls, and ends with a prize or without.</summary>
    public const string GachaMoves = "snd_gacha_move", GachaTurns = "snd_gacha_turn", GachaWon = "snd_gacha_win", GachaLost = "snd_gacha_end";

    // Files that no word of the table leads to.

    /// <summary>A member on the party's board was pressed, or put in another place.</summary>
    public const string MemberPressed = @"ui\uiwinopen.wav", MemberMoved = @"ui\uiwinclose.wav";

    /// <summary>Of a timer in the middle of the screen: each of the last seconds, the start and the end.</summary>
    public const string CountDown = @"prim\snd\ui\countdown.wav", CountStart = @"prim\snd\ui\countstart.wav", CountEnd = @"prim\snd\ui\countend.wav";

    /// <summary>Something was entered into the collection book.</summary>
    public const string Collected = @"prim\snd\ui\eventcomplete1.wav";

    /// <summary>All players fulfilled a mission, and won more experience or called a monster by it.</summary>
    public const string MissionDone = @"prim\snd\eu_mob\event_completion.wav", MissionMonster = @"prim\snd\eu_mob\event_becoming.wav";

    /// <summary>A buff has ended, health runs low, an orb of rage arrives.</summary>
    public const string BuffEnds = @"ui\buf_disappear.wav", LowHealth = @"ui\alarm_sound.wav", RageOrb = @"ui\hyanget.wav";
}

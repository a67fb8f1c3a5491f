/*
 * Sorts the handles of sounds into kinds by looking them up in a table that is filled once, when
 * the class is initialised. Letter case counts, so "SND_DROP" isn't found although "snd_drop" is.
 */
namespace ZyrMobile.Data;

/// <summary>What a sound of a motion is about; it decides which words find it.</summary>
public enum SoundHandler : byte
{
    /// <summary>
    /// None has to keep the value 0: the lookup returns the enum's default for a handle that the
    /// table lacks.
    /// </summary>
    None, Step, Blocking, Damage, Death, Equip, Drop, Pickup, Stand, Swing, SkillSwing, Activate, Avoid, DeathVoice, Moan, Shout, Event,
}

public static class SoundHandlers
{
    /// <summary>
    /// A handle may stand in one group only, since a second entry makes ToDictionary throw and the
    /// class then fails to initialise. Those listed under None get the same answer as unknown ones,
    /// but they do add to Count.
    /// </summary>
    static readonly Dictionary<string, SoundHandler> Table = Fill(
        (SoundHandler.Event, ["snd_hyan", "snd_dropitem", "snd_levup", "snd_cos_summon"]),
        (SoundHandler.Step, ["snd_walk1", "snd_walk2", "snd_walk3", "snd_run1", "snd_run2", "snd_run3"]),
        (SoundHandler.Blocking, ["snd_blocking"]),
        (SoundHandler.Damage, ["snd_cridmg", "snd_cridmg_obj", "snd_dmg", "snd_dmg_obj", "snd_ddmg"]),
        (SoundHandler.Death, ["snd_death", "snd_death1", "snd_death2"]),
        (SoundHandler.None, ["snd_down", "snd_help", "snd_hwancridmg", "snd_hwandmg", "snd_hwanswing", "snd_throw", "snd_deactivate", "voc_emo"]),
        (SoundHandler.Equip, ["snd_equip"]),
        (SoundHandler.Drop, ["snd_drop", "snd_dropfly"]),
        (SoundHandler.Pickup, ["snd_pickup"]),
        (SoundHandler.Stand, ["snd_stand", "snd_stand1", "snd_stand2", "snd_stand3", "snd_stand4"]),
        (SoundHandler.Swing, ["snd_swing1", "snd_swing2", "snd_swing3", "snd_swing4", "snd_struct1", "snd_struct2"]),
        (SoundHandler.SkillSwing, ["snd_swing_s1", "snd_swing_s2", "snd_swing_s3", "snd_swing_s4"]),
        (SoundHandler.Activate, [SoundWords.Activate]),
        (SoundHandler.Avoid, ["voc_avoid"]),
        (SoundHandler.DeathVoice, ["voc_death"]),
        (SoundHandler.Moan, ["voc_moan"]),
        (SoundHandler.Shout, ["voc_shout1", "voc_shout2"]));

    public static int Count => Table.Count;

    /// <param name="handle">In its exact letters.</param>
    public static SoundHandler Of(string? handle) => handle == null ? SoundHandler.None : Table.GetValueOrDefault(handle);

    /// <summary>
    /// Flattens the groups into pairs of handle and kind, which become key and value: the Drop
    /// group gives two entries, "snd_drop" and "snd_dropfly".
    /// </summary>
    static Dictionary<string, SoundHandler> Fill(params (SoundHandler Handler, string[] Handles)[] groups) => groups
        .SelectMany(static group => group.Handles.Select(handle => (handle, group.Handler)))
        .ToDictionary(StringComparer.Ordinal);
}

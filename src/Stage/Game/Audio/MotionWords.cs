/*
 * Builds the keys under which the sound table finds what an entity's motion sounds like. NoteCast
 * and NoteHit keep each entity's newest skill and whether the last hit on it was critical; KeyOf
 * joins these with its type, weapon or ground. A cast or hit must therefore be noted before the
 * key of its motion is asked for. Forget drops both notes of one entity.
 */
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>The words by which the sound table knows what somebody does: who he is, his skill or weapon, the ground below him.</summary>
public sealed class MotionWords(WorldServices world, GroundSounds ground)
{
    const int MaxNotes = 1024, MaxKeys = 4096;

    readonly Dictionary<(string, string, string, string, string), string> keys = [];
    readonly Dictionary<uint, uint> casts = [];
    readonly Dictionary<uint, bool> criticals = [];

    /// <summary>Somebody's newest skill gives his blows their words.</summary>
    public void NoteCast(uint caster, uint skill) => Note(casts, caster, skill);
    public void NoteHit(uint target, bool critical) => Note(criticals, target, critical);

    public void Forget(uint uid)
    {
        casts.Remove(uid);
        criticals.Remove(uid);
    }

    /// <returns>Null for what is silent.</returns>
    public string? KeyOf(ZyrEntity entity, string handle, SoundHandler handler)
    {
        const string none = SoundWords.None;
        var isPlayer = entity.Kind == SpawnKind.Player;
        // The order counts: what a case guarded for players turns down falls to a later one. A
        // player's Swing takes his weapon's word, while another entity's Swing goes on to the case
        // with its own type and skill.
        switch (handler)
        {
            case SoundHandler.Step when isPlayer:
                // The dungeon flag comes from world.Me, not from the entity that steps. Ground
                // without a word makes the step silent.
                var material = SoundWords.Material(ground.MaterialAt(entity.Position, world.Me is { Position.IsDungeon: true }));
                return material == null ? null : Key(SoundWords.Player, handle, none, SoundWords.Field, material);
            case SoundHandler.Blocking:
                return isPlayer ? Key(SoundWords.Player, handle, none, none, Severity(entity)) : null;
            case SoundHandler.Swing when isPlayer:
                // In berserk the handle is fixed, whatever the motion asked for, and the weapon
                // moves from the first event word to the second.
                return ZyrBerserkFeature.InBerserk(entity)
                    ? Key(SoundWords.Player, "snd_swing3", none, SoundWords.Vuve, Weapon(entity))
                    : Key(SoundWords.Player, handle, none, Weapon(entity), none);
            case SoundHandler.SkillSwing or SoundHandler.Activate when isPlayer:
                return Key(SoundWords.Player, handle, Skill(entity, group: true), none, none);
            case SoundHandler.Moan:
                return Key(TypeOf(entity), handle, none, Severity(entity), none);
            case SoundHandler.Swing or SoundHandler.SkillSwing:
            case SoundHandler.Shout when !isPlayer:
                return Key(TypeOf(entity), handle, Skill(entity, group: false), none, none);
            case SoundHandler.Step or SoundHandler.Death or SoundHandler.Stand or SoundHandler.Avoid or SoundHandler.DeathVoice or SoundHandler.Shout:
                return Key(TypeOf(entity), handle, none, none, none);
            default:
                return null;
        }
    }

    /// <summary>Each key is put together once.</summary>
    string? Key(string? what, string handle, string skill, string event1, string event2)
    {
        if (string.IsNullOrEmpty(what))
            return null;
        var words = (what, handle, skill, event1, event2);
        if (keys.TryGetValue(words, out var key))
            return key;
        // Clearing costs only time, since a key is put together again when it is next wanted.
        if (keys.Count >= MaxKeys)
            keys.Clear();
        return keys[words] = EffectSoundTable.Key(what, handle, skill, event1, event2, SoundWords.None);
    }

    /// <summary>Whoever has no row of his own is silent, not as loud as another.</summary>
    string? TypeOf(ZyrEntity entity) =>
        world.Data is { } data && data.GetObject(entity.RefObjId) is { } row ? data.Effects.Characters.GetValueOrDefault(row.CodeName)?.Type : null;

    /// <summary>
    /// Tells of the last hit that the entity took, not one it dealt; without a note it is normal.
    /// </summary>
    string Severity(ZyrEntity entity) => criticals.GetValueOrDefault(entity.UniqueId) ? SoundWords.Critical : SoundWords.Normal;

    string Skill(ZyrEntity entity, bool group) =>
        casts.TryGetValue(entity.UniqueId, out var skill) && world.Data?.Skills is { } skills ? SoundWords.SkillWord(skills.Get, skill, group) : SoundWords.None;

    /// <summary>
    /// The first equipped item with T3 of 6 decides; with none, the blow is a punch.
    /// </summary>
    string Weapon(ZyrEntity entity)
    {
        const int weapons = 6;
        foreach (var id in entity.Equipment)
            if (world.Data?.GetObject(id) is { Type: { IsEquipment: true, T3: weapons } type })
                return SoundWords.ItemKind(type);
        return SoundWords.Punch;
    }

    static void Note<T>(Dictionary<uint, T> notes, uint uid, T value)
    {
        if (uid == 0)
            return;
        // Only a new uid empties full notes; a known one is just overwritten. Those forgotten
        // count as without skill and not critical until they are noted again.
        if (notes.Count >= MaxNotes && !notes.ContainsKey(uid))
            notes.Clear();
        notes[uid] = value;
    }
}

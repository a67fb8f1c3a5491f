/*
 * Turns the practice world's effects, and the pictures and meshes they are drawn with, into files.
 * All pairs each effect's path with the function that builds it; Make runs these functions and
 * gathers the bytes by path, and Write puts the result into a practice folder.
 */
using System.Collections.Concurrent;
using ZyrMobile.Effects;

namespace ZyrMobile.Practice.Art;

/// <summary>Makes all effects of the practice world, with their pictures and meshes.</summary>
public static class EffectArt
{
    // Units.
    const float PlayerMark = 6;

    /// <summary>Whole crowds wear them.</summary>
    const float CrowdMark = 3.6f;

    /// <summary>
    /// Holds functions, so an effect is built only when Make calls its entry. One function may
    /// stand under several paths, as Hit and Thump do. Team numbers count from 1: the first colour
    /// becomes Team(1), the fifth Team(5). Sign is given colours with their opacity in the top
    /// byte, but Blood takes a bare 0xRRGGBB.
    /// </summary>
    public static readonly (string Path, Func<EffFile> Make)[] All =
    [
        (Names.Effects.Fire, WorldEffects.Fire),
        (Names.Effects.Pyre, WorldEffects.Pyre),
        (Names.Effects.Smoke, WorldEffects.Smoke),
        (Names.Effects.Sparks, WorldEffects.Sparks),
        (Names.Effects.Leaves, WorldEffects.Leaves),
        (Names.Effects.Lantern, WorldEffects.Lantern),
        (Names.Effects.Portal, WorldEffects.Portal),
        (Names.Effects.Dust, WorldEffects.Dust),
        (Names.Effects.Breath, WorldEffects.Breath),
        (Names.Effects.ErrandNew, static () => WorldEffects.Sign(EffectPictures.Call, 0xFFFFD25A)),
        (Names.Effects.ErrandGoing, static () => WorldEffects.Sign(EffectPictures.Call, 0xFFB8BCC4)),
        (Names.Effects.ErrandReady, static () => WorldEffects.Sign(EffectPictures.Ask, 0xFF7FE07A)),
        (Names.Effects.Helper, static () => WorldEffects.Sign(EffectPictures.Call, 0xFF6FB8F0, PlayerMark)),
        (Names.Effects.Hunting, static () => WorldEffects.Sign(EffectPictures.Aim, 0xFF6FB8F0, PlayerMark)),
        (Names.Effects.GuildWar, static () => WorldEffects.Sign(EffectPictures.Swords, 0xFFF0B8A0, CrowdMark)),
        .. new[] { 0xFFE0503C, 0xFFA4A8AC, 0xFF4C8FE0, 0xFFFFFFFF, 0xFFF4C840 }.Select(static (color, i) =>
            (Names.Effects.Team(i + 1), (Func<EffFile>)(() => WorldEffects.Sign(EffectPictures.Pennant, color, CrowdMark)))),
        (Names.Effects.SwordFlash, CombatEffects.SwordFlash),
        (Names.Effects.Hit, CombatEffects.Hit),
        (Names.Effects.HitNormal, CombatEffects.Hit),
        (Names.Effects.HitHand, CombatEffects.Thump),
        (Names.Effects.HitCritical, CombatEffects.Hit),
        (Names.Effects.HitBow, CombatEffects.Thump),
        (Names.Effects.RedBlood, static () => CombatEffects.Blood(0xA01810)),
        (Names.Effects.GreenBlood, static () => CombatEffects.Blood(0x3C8C28)),
        (Names.Effects.ExpOrb, static () => OrbEffects.Flying(0x50E070)),
        (Names.Effects.SkillOrb, static () => OrbEffects.Flying(0xFFC850)),
        (Names.Effects.RageOrb, static () => OrbEffects.Flying(0xB060FF)),
        (Names.Effects.ExpArrives, static () => OrbEffects.Arriving(0x60A0FF)),
        (Names.Effects.SkillArrives, static () => OrbEffects.Arriving(0xFF7050)),
        (Names.Effects.RageArrives, static () => OrbEffects.Arriving(0xB060FF)),
        (Names.Effects.Arrow, CombatEffects.Arrow),
        (Names.Effects.Heal, CombatEffects.Heal),
        (Names.Effects.Ember, CombatEffects.Ember),
        (Names.Effects.Rage, CombatEffects.Rage),
        (Names.Effects.LevelUp, CombatEffects.LevelUp),
    ];

    /// <summary>
    /// Make finishes before the first file is written, so an effect that fails to build leaves
    /// nothing half written here.
    /// </summary>
    public static void Write(PracticeFolder folder)
    {
        foreach (var (path, bytes) in Make())
            folder.Write("Particles", path, bytes);
    }

    /// <summary>The files of the Particles archive by path.</summary>
    public static IReadOnlyDictionary<string, byte[]> Make()
    {
        // Pictures are stored from several threads at once, which a plain dictionary doesn't
        // allow. Paths that differ only in case are one entry, and the later one replaces the
        // earlier.
        var files = new ConcurrentDictionary<string, byte[]>(StringComparer.OrdinalIgnoreCase);
        // Pictures are drawn side by side, so a Draw must not change anything that another one
        // uses. The loop ends only when all are stored.
        Parallel.ForEach(EffectPictures.All, picture => files[picture.Path] = TextureFiles.Packed(picture.Draw()));
        foreach (var (path, mesh) in EffectMeshes.All)
            files[path] = ModelFiles.Bms(mesh());
        foreach (var (path, make) in All)
            files[path] = EffectFiles.Efp(make());
        // The dictionary keeps no order, so files don't come out in the order of All.
        return files;
    }
}

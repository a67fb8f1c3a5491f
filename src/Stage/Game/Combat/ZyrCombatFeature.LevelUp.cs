/*
 * Answers a level-up packet with a system effect on the entity it names, choosing the pet's
 * variant for kind Cos. The sound, placed at the entity, is kept to pets and the player himself.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

// What is seen and heard when somebody reaches a new level.
public sealed partial class ZyrCombatFeature
{
    void OnLevelUp(Packet packet)
    {
        if (!CombatProtocol.ReadLevelUp(packet, out var uid) || World.Find(uid) is not { } entity)
            return;
        var isPet = entity.Kind == SpawnKind.Cos;
        fx.PlaySystem(isPet ? SystemEffects.PetLevelUp : SystemEffects.LevelUp, entity);
        if (isPet || entity == World.Player)
            ZyrAudio.Instance.PlayNamed(EffectSoundTable.Key(SoundWords.Ui, InterfaceSounds.LevelUp, SoundWords.None, SoundWords.LevelUpRace, SoundWords.None, SoundWords.None), entity.Position);
    }
}

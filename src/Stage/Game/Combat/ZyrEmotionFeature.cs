/*
 * Plays the emotion named by a packet on the entity that shows it. MotionRules.Route decides by
 * kind and object type: true leads to an idle action, false to Emote, which also learns whether a
 * cast's motion is running.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows how people greet, bow and laugh.</summary>
public sealed class ZyrEmotionFeature : WorldFeature
{
    protected override void Attached() => On(ActionProtocol.EmotionRequest, OnEmotion);

    void OnEmotion(Packet packet)
    {
        if (!MotionRules.TryReadEmotion(packet, out var update) || World.Find(update.UniqueId) is not { } entity)
            return;
        var type = World.Data?.GetObject(entity.RefObjId)?.Type ?? default;
        // Those without emotions do something of their own.
        if (MotionRules.Route(entity.Kind == SpawnKind.Player, entity.Kind == SpawnKind.Cos, type, update.Emotion, out var shown))
            entity.PlayIdleAction();
        else
            entity.Emote(shown, ZyrCombatFeature.InAttackState(update.UniqueId));
    }
}

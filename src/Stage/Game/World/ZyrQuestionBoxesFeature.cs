using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Closes what is asked and unanswered when the player was teleported or comes back to life: it belonged to the moment before.</summary>
public sealed class ZyrQuestionBoxesFeature : WorldFeature
{
    const byte LifeState = 0, Alive = 1;

    protected override void Attached()
    {
        Observe(PkRules.State, OnState);
        Listen(() => World.Teleported += ZyrQuestionBoxes.CloseAll, () => World.Teleported -= ZyrQuestionBoxes.CloseAll);
    }

    void OnState(Packet packet)
    {
        if (PkRules.TryReadState(packet, out var uid, out var kind, out var value) && (kind, value) == (LifeState, Alive) && uid == World.Me?.UniqueId)
            ZyrQuestionBoxes.CloseAll();
    }
}

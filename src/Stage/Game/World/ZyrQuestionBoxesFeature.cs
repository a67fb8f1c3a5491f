using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Closes what is asked and unanswered when the player was teleported or comes back to life: it belonged to the moment
/// before. Another player's offer also goes when the next question comes.
/// </summary>
public sealed class ZyrQuestionBoxesFeature : WorldFeature
{
    const byte LifeState = 0, Alive = 1, Exchange = 1;

    // By their numbers in the message box.
    static readonly int[] invitations = [ZyrAcademyFeature.InviteQuestion, ZyrGuildFeature.InviteQuestion, UnionProtocol.InviteBox];

    (byte Type, uint From) lastQuestion;

    protected override void Attached()
    {
        Observe(PkRules.State, OnState);
        // The exchange's own feature comes before, and has filled the box by now; all others ask after this.
        ObserveEarly(SimpleQuestionProtocol.Opcode, packet => CloseOffers(packet.ReadUInt8(), packet.RemainingRead() < sizeof(uint) ? 0 : packet.ReadUInt32()));
        ObserveEarly(GuildWarProtocol.Request, _ => CloseOffers(0, 0));
        Listen(() => World.Teleported += ZyrQuestionBoxes.CloseAll, () => World.Teleported -= ZyrQuestionBoxes.CloseAll);
    }

    void OnState(Packet packet)
    {
        if (PkRules.TryReadState(packet, out var uid, out var kind, out var value) && (kind, value) == (LifeState, Alive) && uid == World.Me?.UniqueId)
            ZyrQuestionBoxes.CloseAll();
    }

    /// <summary>Answers don't say what they are for: one to an older question would count for this one.</summary>
    void CloseOffers(byte type, uint from)
    {
        // Whoever repeats his invitation leaves its box as it stands.
        if ((type, from) != lastQuestion)
            foreach (var box in invitations)
                World.MessageBox?.CloseNumbered(box);
        lastQuestion = (type, from);
        if (World.InviteBox is not { } offers || offers.Kind == (type == Exchange ? ZyrInviteBox.KindTrade : 0))
            return;
        // Who loses the offer of a new life is soon asked again how he wants to come back.
        if (offers.Kind == ZyrInviteBox.KindResurrection)
            ZyrCombatFeature.CloseRebirthBox();
        offers.Close(offers.Kind);
    }
}

using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Fights between players: whoever puts on the cape of a team may be struck by the others. The neighbour gives as good as she gets.</summary>
sealed class DuelAnswers
{
    const byte Red = 1, Blue = 3, ClaspSeconds = 2;

    static readonly TimeSpan Rests = TimeSpan.FromSeconds(5);

    readonly Village village;
    readonly Fights fights;
    readonly PracticeCharacter she;

    public DuelAnswers(Village village, Fights fights, PracticeCharacter neighbour)
    {
        (this.village, this.fights, she) = (village, fights, neighbour);
        fights.Struck += OnStruck;
    }

    /// <summary>She challenges somebody.</summary>
    public void Challenge(PracticeCharacter who)
    {
        PutOn(village, she, Blue);
        PutOn(village, who, Red);
    }

    /// <summary>He needs a moment for the clasp, which all can see.</summary>
    public void Change(ServerClient client, PracticeCharacter who, byte team)
    {
        const byte toTeam = 1;
        if (team > FreePvpProtocol.Teams)
            return;
        if (who.InRing)
        {
            const ushort notHere = 0x800A;

            client.Send(FreePvpProtocol.ModeAnswer, FreePvpProtocol.AnswerError, notHere & 0xFF, notHere >> 8);
            return;
        }
        village.Tell(who, Notices.Of(FreePvpProtocol.StateBegin, who, FreePvpProtocol.KindFreePvp, toTeam, ClaspSeconds));
        village.After(TimeSpan.FromSeconds(ClaspSeconds), client, () => PutOn(village, who, team));
    }

    /// <param name="team">0 takes the cape off.</param>
    public static void PutOn(Village village, PracticeCharacter who, byte team)
    {
        who.Cape = team;
        var answer = new Packet(FreePvpProtocol.ModeAnswer);
        answer.WriteUInt8(FreePvpProtocol.AnswerOk);
        answer.WriteUInt32(who.Id);
        answer.WriteUInt8(team);
        village.Tell(who, answer);
    }

    void OnStruck(PracticeCharacter by, PracticeCharacter victim)
    {
        if (victim.Cape == 0 || victim.InRing)
            return;
        if (victim.IsDead)
        {
            PutOn(village, by, 0);
            PutOn(village, victim, 0);
        }
        if (victim != she)
            return;
        if (she.IsDead)
            // Also when whoever has won is gone by then.
            village.After(Rests, () => fights.GetUp(she));
        else
            fights.StrikeBack(she, by);
    }
}

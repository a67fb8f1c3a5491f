using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Fights between players: whoever puts on the cape of a team may be struck by the others. The neighbour takes up whoever wears
/// one, asks her for a duel or goes for her, and gives as good as she gets.
/// </summary>
sealed class DuelAnswers
{
    public const string NotMe = $"Not me, I bruise too easily. Say \"duel\" to {Names.People.Neighbour} on the square, she never says no.";

    const byte Red = 1, Blue = 3, ClaspSeconds = 2;

    /// <summary>Units from which one hears her.</summary>
    const float Earshot = 250;

    static readonly TimeSpan StrikesBack = TimeSpan.FromSeconds(0.9), BetweenBlows = TimeSpan.FromSeconds(1.2), Rests = TimeSpan.FromSeconds(5), Thinks = TimeSpan.FromSeconds(0.8), WaitsForHim = TimeSpan.FromSeconds(30);

    readonly Village village;
    readonly Fights fights;
    readonly Neighbour neighbour;
    readonly PracticeCharacter she;

    /// <summary>Whose party she left for a duel with him.</summary>
    PracticeCharacter? friend;

    public DuelAnswers(Village village, Fights fights, Neighbour neighbour)
    {
        (this.village, this.fights, this.neighbour, she) = (village, fights, neighbour, neighbour.Person);
        fights.Struck += OnStruck;
    }

    /// <summary>Why she doesn't fight him now; null if she does.</summary>
    public string? Objection(PracticeCharacter who) =>
        neighbour.Refuses ? "Not today."
        : she.InRing || who.InRing ? "One fight at a time."
        : she.IsDead ? "Let me get up first."
        : null;

    /// <summary>She challenges somebody. Nobody strikes his own party, so she leaves it first.</summary>
    public void Challenge(PracticeCharacter who)
    {
        if (neighbour.IsWith(who))
        {
            neighbour.Parties!.Part(she);
            friend = who;
        }
        if (who.Cape == 0)
            PutOn(village, who, Red);
        Take(who);
    }

    /// <summary>Somebody goes for a villager who is at peace with him.</summary>
    public void Threaten(ServerClient client, PracticeCharacter who, PracticeCharacter villager) => village.After(Thinks, client, () =>
    {
        // One click was enough.
        if (Fights.MayStrike(who, villager))
            return;
        village.Tell(villager, Notices.Says(villager, villager != she ? NotMe : Objection(who) ?? "Is that a challenge? Gladly!"));
        if (villager == she && Objection(who) == null)
            Challenge(who);
    });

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
        village.After(TimeSpan.FromSeconds(ClaspSeconds), client, () =>
        {
            PutOn(village, who, team);
            village.After(Thinks, client, () => SeeCape(client, who));
        });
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

    /// <summary>Whoever puts a cape on looks for a fight, and whoever takes it off has had enough.</summary>
    void SeeCape(ServerClient client, PracticeCharacter who)
    {
        if (who.Cape == 0)
        {
            if (she.Cape != 0 && !she.InRing && !village.Players().Any(static other => other.Character!.Cape != 0))
            {
                PutOn(village, she, 0);
                JoinAgain(who);
            }
            return;
        }
        if (!village.Holds(she) || neighbour.IsWith(who) || she.Cape != 0 && Fights.MayStrike(who, she) || Objection(who) != null)
            return;
        Take(who);
        if (Walk.Distance(who.Walk.Place, she.Walk.Place) < Earshot)
            village.Tell(she, Notices.Says(she, "A cape! Come and get me, then."));
        else
            client.Send(Notices.Whispers(she, "I see a cape! If you want a fight, I'm on the square."));
    }

    /// <summary>She puts on another team's cape than his.</summary>
    void Take(PracticeCharacter who)
    {
        she.Health = she.MostHealth;
        village.Tell(she, Notices.Health(she));
        PutOn(village, she, who.Cape == Blue ? Red : Blue);
    }

    void OnStruck(PracticeCharacter by, PracticeCharacter victim)
    {
        if (victim.Cape == 0 || victim.InRing)
            return;
        if (victim.IsDead)
        {
            PutOn(village, by, 0);
            PutOn(village, victim, 0);
            village.ClientOf(by)?.Send(Notices.Announces($"You have won the duel against {victim.Name}."));
            village.ClientOf(victim)?.Send(Notices.Announces($"{by.Name} has won the duel."));
        }
        var other = by == she ? victim : by;
        if (village.ClientOf(other) is not { } client)
            return;
        if (victim == she && !she.IsDead)
        {
            if (ServerTime.UtcNow < she.NextBlow)
                return;
            she.NextBlow = ServerTime.UtcNow + BetweenBlows;
            village.After(StrikesBack, client, () =>
            {
                if (!she.IsDead && Fights.MayStrike(she, by))
                    fights.Strike(she, Fights.BlowOf(she).Skill, 0.6f, by);
            });
        }
        else if (she.IsDead)
            // Also when whoever has won is gone by then.
            village.After(Rests, () =>
            {
                fights.GetUp(she);
                village.Tell(she, Notices.Says(she, friend == other ? "Well struck! Will you take me along again?" : "Well struck! The next one is mine."));
                JoinAgain(other);
            });
        else if (victim.IsDead && by == she)
        {
            village.Tell(she, Notices.Says(she, friend == victim ? "A good fight! Will you take me along again?" : "A good fight! Say \"duel\" when you want another."));
            JoinAgain(other);
        }
    }

    /// <summary>Whoever had her along before their duel is asked to go on with her.</summary>
    void JoinAgain(PracticeCharacter who)
    {
        if (friend != who)
            return;
        friend = null;
        if (village.ClientOf(who) is not { } client)
            return;
        neighbour.HasAsked(who, Neighbour.ToTakeAlong);
        neighbour.Company!.StaysUntil = ServerTime.UtcNow + WaitsForHim;
        neighbour.Parties!.InviteFrom(she, client, heLeads: true);
    }
}

using System.Numerics;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Somebody of the village who goes along with players of his party: he stays near one, strikes what that one fights, and walks home afterwards.</summary>
/// <param name="near">Units that he keeps from him.</param>
sealed class Company(Village village, Fights fights, PracticeCharacter villager, float near = Company.Near)
{
    // Units.
    const float Beside = 30, Lost = 450, Looks = 130, Width = 12;
    public const float Near = 55;

    static readonly TimeSpan rests = TimeSpan.FromSeconds(1.7);

    /// <summary>So long after his friend's last blow a fight with people is over for him, too.</summary>
    static readonly TimeSpan fightsOn = TimeSpan.FromSeconds(8);

    /// <summary>So long he tries to get past what stands in his way.</summary>
    static readonly TimeSpan tries = TimeSpan.FromSeconds(3);

    readonly Position home = villager.Walk.Place;
    readonly bool sits = villager.Sits;
    DateTime nextBlow;
    (Position Place, DateTime Since) stuck;
    DateTime triedAt;

    public PracticeCharacter Villager => villager;

    /// <summary>He is with friends, or on his way home from them.</summary>
    public bool IsOut { get; private set; }

    /// <summary>He was told to, and stays where he is.</summary>
    public bool Waits { get; set; }

    /// <summary>Until then he doesn't go home.</summary>
    public DateTime StaysUntil { get; set; }

    public void Live(PracticeParty? party)
    {
        if (Waits || villager.InRing || villager.IsDead)
            return;
        if (party?.Members.Select(village.ClientOf).FirstOrDefault(static client => client != null) is { Character: { } friend } client)
        {
            IsOut = true;
            village.Sit(villager, false);
            if (!village.MakesRoom(villager, party.Members.TakeWhile(other => other != villager).Append(friend), Width))
                GoWith(client, friend, party);
        }
        else if (IsOut && !HasReasonToStay() && Comes(home, sits ? 1 : Near / 2))
        {
            IsOut = false;
            village.Sit(villager, sits);
        }
    }

    /// <summary>Whoever has taken up a duel fights it where he is, and afterwards waits to be taken along again, unless everybody has gone.</summary>
    bool HasReasonToStay() => (villager.Cape != 0 || ServerTime.UtcNow < StaysUntil)
        && village.Players().Any(client => Walk.Distance(client.Character!.Walk.Place, villager.Walk.Place) < Lost);

    void GoWith(ServerClient client, PracticeCharacter friend, PracticeParty party)
    {
        // A friend who has fallen needs him more than a fight does.
        var prey = friend.IsDead ? null : village.BeastsNear(friend, Looks).Where(beast => beast.Foe == friend || client.Strikes == beast).Concat(FoesOf(client, friend, party))
            .MinBy(one => Walk.Distance(one.Walk.Place, villager.Walk.Place));
        if (prey == null)
        {
            if (Comes(friend.Walk.Place, near) && friend is { InRing: false, Team: PracticeCharacter.NoTeam })
                fights.Befriended?.Invoke(client, villager);
        }
        else if (Comes(prey.Walk.Place, Fights.ArmReach) && ServerTime.UtcNow >= nextBlow)
        {
            nextBlow = ServerTime.UtcNow + rests;
            villager.Walk.LookAt(prey.Walk.Place);
            fights.StrikeFor(villager, friend, prey);
        }
    }

    /// <summary>Whom of the people his friend fights. Where sides are drawn up, nobody else has a say, and a duel is for two.</summary>
    IEnumerable<Inhabitant> FoesOf(ServerClient client, PracticeCharacter friend, PracticeParty party)
    {
        if (friend is { InRing: false, Team: PracticeCharacter.NoTeam, Foe: { InRing: false, Cape: 0 } foe } && ServerTime.UtcNow - friend.FoughtAt < fightsOn && !party.Members.Contains(foe) && IsPrey(foe))
            yield return foe;
        if (client.Strikes is Sentry sentry && IsPrey(sentry))
            yield return sentry;

        bool IsPrey(Inhabitant one) => Fights.MayStrike(friend, one) && village.Find(one.Id) != null && Walk.Distance(one.Walk.Place, friend.Walk.Place) < Looks;
    }

    /// <summary>True once he is there. Nobody walks after a friend who went through a gate, or where he finds no way.</summary>
    bool Comes(Position goal, float reach)
    {
        var (here, far, now) = (villager.Walk.Place, Walk.Distance(villager.Walk.Place, goal), ServerTime.UtcNow);
        if (far <= reach || now - triedAt > tries || Walk.Distance(here, stuck.Place) > Width)
            stuck = (here, now);
        triedAt = now;
        if (here.IsDungeon != goal.IsDungeon || far > Lost || now - stuck.Since > tries)
        {
            villager.Walk.Leap(goal);
            villager.Walk.Leap(villager.Walk.Aside(new Vector2(-Beside, 0)));
            village.Look();
            // Whoever saw him before and still does isn't told by that.
            village.Tell(villager, Notices.IsAt(villager));
            // From there he tries anew, even if it is near where he was.
            stuck = (villager.Walk.Place, now);
            return false;
        }
        if (far <= reach)
            return true;
        fights.Run(villager);
        villager.Walk.Around(goal, shortOf: reach * 0.8f);
        if (villager.Walk.Goal is { } way)
            village.TellWay(villager, way);
        return false;
    }
}

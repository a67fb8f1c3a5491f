using System.Numerics;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// What goes on among real players while one has a window open: people come and go, each time as somebody else with
/// another number, and whoever comes next may get the number of the last who went. They join and leave parties, guilds
/// and friends, write, die and ride. Pets and blessings end and come. All of it follows the servers' seed.
/// </summary>
sealed class RoughLife(Village village, Fights fights, FightAnswers blessings, PartyAnswers parties, GuildAnswers guilds, StallAnswers stalls, PetAnswers pets, ServerSwitches switches) : ISubject
{
    const uint FirstRecord = 2_000_000;
    const int FewestHere = 6, FewInParty = 3, MostAllies = 4, MostLetters = 12, Looks = 12;

    readonly Dictionary<string, PracticeCharacter> here = [];
    readonly Random random = new((int)switches.Seed);
    double next;

    public void Live()
    {
        if (!switches.Bustle || ServerTime.Seconds < next)
            return;
        next = ServerTime.Seconds + 1 + 2 * random.NextDouble();
        foreach (var client in village.Players())
            Act(client, client.Character!);
    }

    /// <summary>He has company and a pet from the beginning.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        if (!switches.Bustle || client.HasArrived)
            return;
        Fill();
        if (parties.Of(who) == null && Allies.Where(one => parties.Of(one) == null).Take(2).ToArray() is [var one, var other])
        {
            var party = parties.Form(one, Party.DefaultSettings);
            parties.Join(party, other);
            parties.Join(party, who);
            parties.Lead(who);
        }
        Call(client, who, Names.Objects.Collar);
    }

    void Fill()
    {
        while (here.Count < FewestHere || Allies.Length < 2)
            Come();
    }

    void Act(ServerClient client, PracticeCharacter who)
    {
        Fill();
        var (one, ally) = (Pick(here.Values), Pick(Allies));
        // Whoever was selected goes soon: he is meant by what the player does next.
        if (client.Selected is PracticeCharacter selected && here.ContainsValue(selected) && random.Next(3) > 0)
        {
            Go(selected);
            return;
        }
        // Only who has two can send away the wrong one.
        if (pets.PetsOf(who).Count < 2 && random.Next(4) == 0)
        {
            Call(client, who, Pick([Names.Objects.Bridle, Names.Objects.Collar, Names.Objects.Acorns]));
            return;
        }
        switch (random.Next(16))
        {
            case 0 or 1 or 2:
                Come();
                break;
            case 3 or 4:
                Go(one);
                break;
            case 5 or 6 or 7:
                if (parties.Of(who) is not { } party)
                    parties.InviteFrom(ally, client);
                // Only who leads can put out the wrong one.
                else if (party.Leader != who)
                    parties.Lead(who);
                else if (parties.Of(ally) == null && !party.IsFull)
                    parties.Join(party, ally);
                else if (party.Members.Count > FewInParty && party.Members.Contains(ally))
                    parties.Leave(ally, PartyLeave.Left);
                break;
            case 8:
                if (guilds.GuildOf(who) is not { } guild)
                    guilds.Welcome(client, who);
                else if (guild.Find(ally.Name) is { } member)
                    guilds.Part(guild, member);
                else if (guilds.GuildOf(ally) == null)
                    guilds.Join(guild, ally);
                break;
            case 9 when who.Known.Friends.TryGetValue(one.Name, out var friend):
                CommunityAnswers.Part(client, who, friend.Id);
                break;
            case 9:
                client.Send(CommunityAnswers.Asks(one, who));
                break;
            case 10 when who.Known.Letters.Count < MostLetters:
                CommunityAnswers.Deliver(village, one.Name, who, "Are you still there?"u8.ToArray());
                break;
            case 11 when stalls.All is { Count: > 0 } open && Pick(open) is var stall && village.Holds(stall.Owner):
                stalls.Rearrange(stall);
                break;
            case 12 when here.Values.FirstOrDefault(static one => one.IsDead) is { } fallen:
                fights.GetUp(fallen);
                break;
            case 12 when one.Rides == null:
                fights.Kill(one);
                break;
            case 13 when !one.IsDead:
                pets.Ride(one);
                break;
            case 14 when pets.PetsOf(who) is { Count: > 1 } own:
                pets.End(client, Pick(own));
                break;
            case 14:
                Call(client, who, Pick([Names.Objects.Bridle, Names.Objects.Collar, Names.Objects.Acorns]));
                break;
            case 15 when !who.IsDead:
                blessings.Bless(who, Pick([Names.Skills.Haste, Names.Skills.Guard]), 5 + random.Next(15));
                break;
        }
    }

    /// <summary>One of those who are away comes back, in other clothes.</summary>
    /// <param name="but">He has just gone.</param>
    void Come(string? but = null)
    {
        if (Names.People.Passers.Where(name => name != but && !here.ContainsKey(name)).ToList() is not { Count: > 0 } away)
            return;
        var name = Pick(away);
        var aside = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 120;
        var one = here[name] = VillageLife.Dress(village.NewId(), name, new Vector2(Vale.Square.X, Vale.Square.Y) + aside, random.Next(Looks), FirstRecord + (uint)Array.IndexOf(Names.People.Passers, name));
        village.Add(one);
        village.Look();
        guilds.Meet(one, online: true);
        CommunityAnswers.TellFriends(village, one, online: true);
    }

    /// <summary>Somebody logs out. Most times an innocent comes at once, and gets his number.</summary>
    void Go(PracticeCharacter one)
    {
        here.Remove(one.Name);
        parties.Leave(one, PartyLeave.Logout);
        guilds.Meet(one, online: false);
        CommunityAnswers.TellFriends(village, one, online: false);
        village.Remove(one, forGood: true);
        if (random.Next(4) > 0)
            Come(but: one.Name);
        village.Look();
    }

    /// <summary>What he means lies behind the other of its kind.</summary>
    void Call(ServerClient client, PracticeCharacter who, uint item)
    {
        if (who.Belongings.Places.LastOrDefault(each => each.Value.Item == item && each.Value.Pet != Goods.PetHasFallen) is { Key: > 0 and var place } && !pets.Has(who, item))
            pets.Come(client, who, item, place);
    }

    /// <summary>Few of them join parties and guilds, so that there is always somebody whom one might attack.</summary>
    PracticeCharacter[] Allies => [.. here.Values.Where(static one => Array.IndexOf(Names.People.Passers, one.Name) < MostAllies)];

    T Pick<T>(IReadOnlyCollection<T> from) => from.ElementAt(random.Next(from.Count));
}

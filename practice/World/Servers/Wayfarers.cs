using System.Numerics;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>People of the parties that look for members. They meet whoever joins one, go along with him, and are gone once nobody of his is left in it.</summary>
sealed class Wayfarers(Village village, Fights fights, PartyAnswers parties)
{
    const float Apart = 45;

    readonly List<(PracticeCharacter Who, Company Company)> people = [];

    /// <summary>A party, which comes to whoever joins it unless it is on its way with somebody.</summary>
    /// <param name="members">Its leader first.</param>
    public PracticeParty Meet(PracticeCharacter guest, byte settings, IReadOnlyList<(string Name, bool West, byte Level)> members)
    {
        if (people.Find(one => one.Who.Name == members[0].Name).Who is { } leader && parties.Of(leader) is { } known)
            return known;
        PracticeParty? party = null;
        foreach (var (i, (name, west, level)) in members.Index())
        {
            var woman = i % 2 == 0;
            var body = west ? woman ? Names.Objects.WomanWest : Names.Objects.ManWest : woman ? Names.Objects.WomanEast : Names.Objects.ManEast;
            var one = new PracticeCharacter(village.NewId(), name, Names.Objects.Figure(body, i % Names.Objects.Figures))
            {
                Level = level, Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west, woman), west ? Names.Objects.WestSword : Names.Objects.Sword), Walk = new(0, 0),
            };
            one.Walk.Leap(guest.Walk.Aside(new(Apart * (i - 1), Apart)));
            one.Walk.LookAt(guest.Walk.Place);
            village.Add(one);
            people.Add((one, new(village, fights, one, Company.Near + i * Apart / 2)));
            if (party == null)
                party = parties.Form(one, settings);
            else
                party.Members.Add(one);
        }
        village.Look();
        return party!;
    }

    public void Live()
    {
        foreach (var one in people.ToArray())
            if (parties.Of(one.Who) is { } party && party.Members.Exists(member => people.TrueForAll(each => each.Who != member)))
                one.Company.Live(party);
            else
            {
                people.Remove(one);
                village.Remove(one.Who);
            }
    }
}

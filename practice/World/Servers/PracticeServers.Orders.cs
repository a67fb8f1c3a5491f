using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

// What journeys and tests have happen in the village.
public sealed partial class PracticeServers
{
    /// <summary>Calls somebody who plays to the other end of a gate.</summary>
    public void Summon(string name, uint gate)
    {
        lock (world)
            if (Agent.Clients.FirstOrDefault(client => client is { Character: { } who, Sees: not null } && who.Name == name) is { Character: { } called } client)
                enter.Send(client, called, gate);
    }

    /// <summary>A hungry wolf, or the boar king himself, comes out of the grass before everybody who plays.</summary>
    /// <param name="kingsHealth">A young king falls sooner.</param>
    public void Ambush(bool byKing = false, uint kingsHealth = 2400)
    {
        const float ahead = 45;
        lock (world)
            foreach (var client in Agent.Clients)
                if (client is { Character: { } who, Sees: not null })
                {
                    var at = Walk.OnMap(who.Walk.Aside(new(ahead, 0)));
                    var beast = new Creature(Village.NewId(), byKing ? Names.Objects.BoarKing : Names.Objects.Wolf)
                    {
                        Health = byKing ? kingsHealth : 60, Rarity = byKing ? (byte)3 : (byte)0, Walk = new(at.X, at.Y) { RunSpeed = 90 },
                    };
                    Village.Add(beast);
                    fights.SetOn(beast, who);
                }
    }

    /// <summary>Beside everybody who plays stand two wolves that nobody can fight: one can't be selected, the other dances at a feast.</summary>
    public void Tease()
    {
        lock (world)
            foreach (var client in Village.Players())
                foreach (var (body, side) in new[] { (Names.Objects.Wolf, 20), (Names.Objects.FeastWolf, -20) })
                {
                    var at = Walk.OnMap(client.Character!.Walk.Aside(new(0, side)));
                    Village.Add(new Creature(Village.NewId(), body) { IsElusive = body == Names.Objects.Wolf, Rarity = 0, Walk = new(at.X, at.Y) });
                }
    }

    /// <summary>Everybody who plays gets something into his bag.</summary>
    public void Give(uint item, uint count = 1)
    {
        lock (world)
            foreach (var client in Village.Players())
                BagAnswers.Give(client, client.Character!, new(item, count));
    }

    /// <summary>Everybody who plays is well again, as after a rest.</summary>
    public void Refresh()
    {
        lock (world)
            foreach (var client in Agent.Clients)
                if (client is { Character: { IsDead: false } who, Sees: not null })
                {
                    (who.Health, who.Mana) = (who.MostHealth, who.MostMana);
                    Village.Tell(who, Notices.Health(who));
                    client.Send(Notices.Mana(who));
                }
    }

    /// <summary>Tells everybody who plays something, whatever happens in the village. Fields are as wide as their types; a text has its length before it.</summary>
    public void Say(ushort opcode, params IReadOnlyList<object> fields)
    {
        lock (world)
            foreach (var client in Village.Players())
            {
                var packet = new Packet(opcode);
                foreach (var field in fields)
                    Write(packet, field);
                client.Send(packet);
            }

        static void Write(Packet packet, object field)
        {
            switch (field)
            {
                case byte one: packet.WriteUInt8(one); break;
                case ushort two: packet.WriteUInt16(two); break;
                case uint four: packet.WriteUInt32(four); break;
                case int four: packet.WriteInt32(four); break;
                case ulong eight: packet.WriteUInt64(eight); break;
                case float real: packet.WriteSingle(real); break;
                case string text: packet.WriteAscii(text); break;
                case byte[] bytes: packet.WriteUInt8Array(bytes); break;
                default: throw new ArgumentException($"No packet holds a {field.GetType().Name}");
            }
        }
    }

    /// <summary>Everybody who plays inherits gold.</summary>
    public void Endow(ulong gold)
    {
        lock (world)
            foreach (var client in Village.Players())
            {
                client.Character!.Belongings.Gold += gold;
                client.Send(Notices.Gold(client.Character));
            }
    }

    /// <summary>Everybody who plays falls where he stands.</summary>
    public void StrikeDown()
    {
        lock (world)
            foreach (var client in Agent.Clients)
                if (client is { Character: { IsDead: false } who, Sees: not null })
                    fights.Kill(who);
    }

    /// <summary>A beast falls to somebody, wherever he is: his pets fight on without him.</summary>
    public void Slay(PracticeCharacter who, uint body)
    {
        lock (world)
        {
            var at = Walk.OnMap(who.Walk.Place);
            fights.Slay(new(Village.NewId(), body) { Rarity = 0, Walk = new(at.X, at.Y) }, who);
        }
    }

    /// <summary>The tame wolves of all who play fall.</summary>
    public void StrikeDownPets()
    {
        lock (world)
            foreach (var wolf in Village.All.OfType<TameWolf>())
            {
                wolf.Health = 0;
                Village.Tell(wolf, Notices.Health(wolf, byBlow: true));
            }
    }

    /// <summary>Has another guild declare war on those of all who play.</summary>
    public void DeclareWar()
    {
        lock (world)
            foreach (var client in Agent.Clients)
                wars.Offer(client);
    }
}

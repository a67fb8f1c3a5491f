using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Coming into the world, and through its gate to elsewhere.</summary>
sealed class EnterAnswers(PracticeServers servers) : ISubject
{
    readonly double opened = ServerTime.Seconds;

    Village Village => servers.Village;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(WorldProtocol.LoadingDone, Arrive);
        server.On(WorldProtocol.LoadingDoneExtra, static (_, _) => { });
        server.OnPlayer(CombatProtocol.TeleportConfirm, static (client, who, _) => CharacterRecords.SendWorld(client, who));
    }

    /// <summary>The same day for everybody and everywhere; it began at ten in the morning, some days before the full moon.</summary>
    Packet Clock(PracticeCharacter who)
    {
        const int minute = 60, hour = 60 * minute;

        var now = CelestialProtocol.SecondsAt(CelestialProtocol.StartSeconds(day: 12, hour: 10, minute: 0), (long)((ServerTime.Seconds - opened) * 1000));
        return Notices.Of(CelestialProtocol.UniqueIdAndClock, who, (byte)CelestialProtocol.Day(now), 0, (byte)(now / hour % 24), (byte)(now / minute % 60));
    }

    void Arrive(ServerClient client, PracticeCharacter who, Packet request)
    {
        client.Send(Clock(who));
        client.Send(CharacterRecords.Stats(who));
        client.Send(ItemReuseDelays.SavedDelays, 0, 0); // no item and no skill is still resting
        servers.Live();
        who.Guild = servers.Guilds.GuildOf(who) is { } guild ? (guild.Id, guild.Name) : null;
        Village.Enter(client);
        foreach (var subject in servers.Subjects)
            subject.Welcome(client, who);
        if (who.IsDead)
            client.Send(CombatProtocol.RebirthMode, Fights.Anywhere);
        client.HasArrived = true;
    }

    /// <summary>
    /// Puts him at the other end of a gate, whether he asked for it or not. He is away from now on; what is there he
    /// learns after saying that he is ready for it.
    /// </summary>
    public void Send(ServerClient client, PracticeCharacter who, uint gate) => Send(client, who, gate switch
    {
        Names.Gates.Village => Walk.OnLand(960, 1100),
        Names.Gates.Fold => Walk.OnLand(Land.Vale.Fold.X, Land.Vale.Fold.Y),
        Names.Gates.Isle => Walk.OnLand(Land.Vale.Isle.X, Land.Vale.Isle.Y),
        Names.Gates.Cellar => Walk.InCellar(Land.Cellar.Upstairs),
        Names.Gates.Deep => Walk.InCellar(Land.Cellar.Downstairs),
        _ => Walk.OnLand(Names.Gates.HillX, Names.Gates.HillZ),
    });

    /// <summary>The same with any place.</summary>
    public void Send(ServerClient client, PracticeCharacter who, Position place)
    {
        (client.Doing, client.Reads, who.Rides) = (null, null, null);
        foreach (var subject in servers.Subjects)
            subject.Leave(client, who);
        Village.Leave(client);
        who.Walk.Leap(place);
        who.Sits = false;
        var begins = new Packet(WorldProtocol.TeleportBegins);
        begins.WriteUInt16(who.Walk.Place.Region);
        client.Send(begins);
    }
}

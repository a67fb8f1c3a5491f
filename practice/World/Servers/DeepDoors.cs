using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Doors that keys open into the deep, and how long it lets nobody in again.</summary>
sealed class DeepDoors(Village village, PartyAnswers parties, EnterAnswers enter) : ISubject
{
    const byte Accepted = 1;
    /// <summary>Where players see a new door before them, and no buttons over it.</summary>
    const float Ahead = 35, ToTheLeft = 25;

    static readonly TimeSpan stays = TimeSpan.FromMinutes(5), rests = TimeSpan.FromMinutes(30);

    /// <summary>Until when the deep is closed for somebody who has been there.</summary>
    readonly Dictionary<PracticeCharacter, DateTime> closed = [];
    readonly HashSet<PracticeCharacter> cameByKey = [];

    /// <summary>What a door tells of where it leads.</summary>
    public static void WriteGoals(Packet answer, DeepDoor door)
    {
        const byte named = 1, place = 2;

        answer.WriteUInt8(1);
        if (door.LeadsOut || door.Owner != null)
        {
            answer.WriteUInt8(named);
            answer.WriteAscii(door.LeadsOut ? "SN_DEEP_DOOR_HOME" : Names.Gates.DeepName);
            return;
        }
        var wayIn = Walk.InCellar(Land.Cellar.Upstairs);
        answer.WriteUInt8(place);
        answer.WriteUInt16(wayIn.Region);
        answer.WriteInt32Array<int>([(int)wayIn.X, (int)wayIn.Y, (int)wayIn.Z]);
    }

    /// <summary>A key opens one.</summary>
    public bool Use(ServerClient client, PracticeCharacter who, Goods goods, byte place, Packet request)
    {
        if (goods.Item != Names.Objects.DeepKey)
            return false;
        var rest = closed.GetValueOrDefault(who) - ServerTime.UtcNow;
        if (who.IsDead || who.Walk.Place.IsDungeon || rest > TimeSpan.Zero)
        {
            client.RefuseUse();
            if (who.Walk.Place.IsDungeon)
                client.Send(Notices.Announces("The key opens a door only under the open sky. Go up first."));
            else if (rest > TimeSpan.Zero)
                client.Send(Notices.Announces($"You have just been in the deep. The key opens it again in {Math.Ceiling(rest.TotalMinutes)} min."));
            return true;
        }
        client.Used(place, who.Belongings.UseOne(place), goods.Type);

        Close(who);
        var door = new DeepDoor(village.NewId(), who, parties.Of(who)?.Number ?? 0);
        door.Walk.Leap(who.Walk.ToTheSide(ToTheLeft, Ahead));
        village.Add(door);
        village.Look();
        village.After(stays, () =>
        {
            village.Remove(door);
            village.Look();
        });
        return true;
    }

    /// <summary>Takes him through; false when it isn't his to enter.</summary>
    public bool Enter(ServerClient client, PracticeCharacter who, uint id, byte goal)
    {
        if (goal != 0 || village.Find(id) is not DeepDoor door || !client.Sees!.Contains(door)
            || door.Owner != null && door.Owner != who && (door.Party == 0 || parties.Of(who)?.Number != door.Party))
            return false;
        client.Send(NpcProtocol.TeleportResponse, Accepted);
        if (door.LeadsOut)
        {
            Close(who);
            if (cameByKey.Remove(who))
                closed[who] = ServerTime.UtcNow + rests;
            enter.Send(client, who, Names.Gates.Village);
        }
        else
        {
            if (door.Owner == null)
                enter.Send(client, who, Names.Gates.Cellar);
            else
            {
                cameByKey.Add(who);
                enter.Send(client, who, Names.Gates.Deep);
            }
        }
        return true;
    }

    void Close(PracticeCharacter who)
    {
        foreach (var door in village.All.OfType<DeepDoor>().Where(door => door.Owner == who).ToList())
            village.Remove(door);
    }

    /// <summary>Tells whoever arrives how long the deep stays closed for him.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        const byte deep = 12;
        const uint group = 1;

        if (closed.GetValueOrDefault(who) - ServerTime.UtcNow is var left && left > TimeSpan.Zero)
            client.Send(DimensionGate.StateOpcode, [deep, .. BitConverter.GetBytes(group), .. BitConverter.GetBytes((int)left.TotalSeconds)]);
    }
}

/*
 * Turns each movement request of a player into a change of his Walk or state, and then into a
 * notice that the village passes on. AddTo ties the opcodes to the handlers. Move, Stop and Turn
 * take any Inhabitant, so they serve a mount as well as a person. Walls send no request, so Live
 * has to look for them itself.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Walking, turning, sitting, showing emotions and marks; all who see it are told.</summary>
sealed class MoveAnswers(Village village) : ISubject
{
    const byte ToPoint = 1;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(MovementProtocol.MoveRequest, (client, who, request) =>
        {
            client.Doing = null; // whatever he was about to do
            Move(who, request);
        });
        server.OnPlayer(KeyWalkProtocol.StopRequest, (_, who, request) => Stop(who, request));
        server.OnPlayer(KeyWalkProtocol.TurnRequest, (_, who, request) => Turn(who, request));
        server.OnPlayer(ActionProtocol.StateRequest, ChangeState);
        server.OnPlayer(ActionProtocol.EmotionRequest, (_, who, request) =>
        {
            if (!who.IsDead)
                village.Tell(who, Notices.Of(ActionProtocol.EmotionRequest, who, request.ReadUInt8()));
        });
        server.OnPlayer(ActionProtocol.MarkRequest, (_, who, request) =>
        {
            who.Marks = request.ReadUInt8();
            village.Tell(who, Notices.Of(ActionProtocol.MarkAnswer, who, who.Marks));
        });
    }

    /// <summary>Whoever walked on until a wall stopped him hears where he stands.</summary>
    public void Live()
    {
        foreach (var client in village.Players())
        {
            // While he rides, it is the mount that moves, so its walk is asked and the notice
            // carries its id.
            Inhabitant mover = (Inhabitant?)client.Character!.Rides ?? client.Character;
            if (mover.Walk.HasMetWall())
                village.Tell(mover, Notices.Stops(mover));
        }
    }

    /// <summary>
    /// The first byte chooses the form: 1 is followed by a region and three coordinates, anything
    /// else by one skipped byte and an angle.
    /// </summary>
    public void Move(Inhabitant who, Packet request)
    {
        if (request.ReadUInt8() == ToPoint)
        {
            var region = request.ReadUInt16();
            var isDungeon = (region & Position.DungeonBit) != 0;
            // Coordinates take four bytes each in a dungeon and two elsewhere. The three calls run
            // from left to right, so they read X, Y and Z in the packet's order.
            float Next() => isDungeon ? request.ReadInt32() : request.ReadInt16();
            var point = new Position(region, Next(), Next(), Next());
            who.Walk.GoOn(point);
            village.TellWay(who, point);
            return;
        }
        request.ReadUInt8(); // by an angle
        who.Walk.Onward(request.ReadUInt16());
        village.Tell(who, Notices.WalksOn(who));
    }

    public void Stop(Inhabitant who, Packet request)
    {
        // The walk changes before the notice is built, because Notices.Stops reads place and angle
        // from it.
        who.Walk.Stop(request.ReadUInt16());
        village.Tell(who, Notices.Stops(who));
    }

    /// <summary>He himself knows where he looks.</summary>
    public void Turn(Inhabitant who, Packet request)
    {
        var angle = request.ReadUInt16();
        who.Walk.Turn(angle);
        // A walker's new angle goes out as a whole walking notice, a standing one's as two bytes,
        // the low one first: 0x1234 becomes 0x34, 0x12.
        village.Tell(who, who.Walk.Moves ? Notices.WalksOn(who) : Notices.Of(MovementProtocol.AngleUpdate, who, (byte)angle, (byte)(angle >> 8)), himself: false);
    }

    void ChangeState(ServerClient client, PracticeCharacter who, Packet request)
    {
        var state = request.ReadUInt8();
        if (who.IsDead)
            return;
        // One code serves for both sitting down and getting up, so it flips what he does now.
        if (state == ActionProtocol.StateSitStand)
        {
            who.Walk.Stop();
            village.Sit(who, !who.Sits);
            return;
        }
        // Any state but StateRun ends running, and the state is passed on as it came.
        who.Walk.Runs = state == ActionProtocol.StateRun;
        village.Tell(who, Notices.Motion(who, state));
    }
}

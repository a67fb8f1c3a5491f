/*
 * Gives the benchmarks bare counterparts to the village. PlainPeople builds character models once
 * and then, at each Step, moves them over the terrain and puts their names at the matching place
 * on a canvas. PlainModel draws nothing: Take reads one packet at a time and keeps the resulting
 * state by unique id. The two share no state and can be used apart.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Bench;

/// <summary>People on the land with their names over them, and nothing more: no server, no ways, no windows.</summary>
sealed class PlainPeople
{
    const float HeadHeight = 22;
    const int FramesOneWay = 120;

    readonly Camera camera;
    readonly UiRect canvas;
    readonly (ZyrModel Model, Label? Name)[] people;
    int frame;

    public PlainPeople(GameData data, Camera camera, IEnumerable<(uint Body, uint[] Worn, Vector3 Place, string? Name)> seen)
    {
        this.camera = camera;
        canvas = (UiRect)ZyrUi.CreateCanvas("Names").Transform;
        // The spread builds everybody here and now, so no model is made during a later Step.
        people = [.. seen.Select(one =>
        {
            var model = ZyrActors.BuildCharacter(data, one.Body, one.Worn, []);
            model.Transform.Position = one.Place;
            model.Play(Names.Motions.Walk, true);
            // As in the village, where nobody is posed whom the camera doesn't see.
            model.Animator!.OnlyWhenVisible = true;
            return (model, one.Name == null ? null : NameOver(one.Name));
        })];
    }

    public void Step()
    {
        // Everybody turns round together. Frames 1 to 119 add 0.2 each, 120 to 239 take it away
        // again, and so on, so people stay between 23.8 ahead of their start and 0.2 behind it.
        var step = ++frame / FramesOneWay % 2 == 0 ? 0.2f : -0.2f;
        var (sight, size) = (camera.Sight, canvas.Size);
        foreach (var (model, name) in people)
        {
            var place = model.Transform.LocalPosition;
            place.X += step;
            // Where the terrain gives no height, the person keeps the last one.
            if (ZyrNavigation.TerrainY(place.X, place.Z, out var height))
                place.Y = height;
            model.Transform.LocalPosition = place;
            if (name == null)
                continue;
            // The point above the head comes back as a share of the view, and multiplying by the
            // canvas size turns it into a canvas position. This fits only because NameOver anchors
            // the names at the canvas's zero corner.
            var seen = sight.Of(place with { Y = place.Y + HeadHeight });
            name.Rect.AnchoredPosition = Canvas.Round(new Vector2(seen.X, seen.Y) * size);
        }
    }

    Label NameOver(string text)
    {
        var rect = UiRect.New("Name", canvas);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (default, default, new(200, 20));
        return rect.Owner.Add<Label>(label => (label.Text, label.Alignment) = (text, Alignment.MiddleCenter));
    }
}

/// <summary>What packets tell of everybody: where he is and goes, how he faces, what he has left. Nobody sees him.</summary>
sealed class PlainModel(GameData data)
{
    readonly Dictionary<uint, Somebody> all = [];

    public void Take(Packet packet)
    {
        switch (packet.Opcode)
        {
            case SpawnReader.SingleSpawn:
                var record = SpawnReader.Read(packet, data, single: true);
                // A spawn replaces whatever was known under this id, so speed, goal and health
                // start afresh.
                all[record.UniqueId] = new() { Record = record, Place = ToWorld(record.Position.Region, record.Position.X, record.Position.Y, record.Position.Z) };
                break;
            case SpawnReader.SingleDespawn:
                all.Remove(packet.ReadUInt32());
                break;
            case MovementProtocol.MoveUpdate:
                // The pattern always matches; it is there to name the result, so that two of its
                // members can be taken apart in one statement.
                var (uid, way) = MovementProtocol.Read(packet, myRegionIsDungeon: false) is var move ? (move.UniqueId, move.Movement) : default;
                var walker = Of(uid);
                walker.Goal = ToWorld(way.DestRegion, way.DestX, way.DestY, way.DestZ);
                // The way leads from the last known place, which a move leaves as it is: only a
                // spawn or a stop sets Place.
                walker.Way = Way.Flat(walker.Goal.Value - walker.Place);
                // Where the way gives no angle, the old facing stays.
                if (SkillFacing.TryAngleOf(walker.Way.X, walker.Way.Z, out var ahead))
                    walker.Yaw = ahead;
                break;
            case MovementProtocol.StopUpdate:
                var stop = MovementProtocol.ReadStop(packet);
                // Clearing the goal marks the person as standing; Way keeps its last value.
                var stopped = Of(stop.UniqueId);
                (stopped.Place, stopped.Goal, stopped.Yaw) = (ToWorld(stop.Region, stop.X, stop.Y, stop.Z), null, DirectionWord.ToYaw(stop.Angle));
                break;
            case MovementProtocol.AngleUpdate:
                MovementProtocol.ReadAngle(packet, out var turned, out var yaw);
                Of(turned).Yaw = yaw;
                break;
            case MovementProtocol.SpeedUpdate:
                MovementProtocol.ReadSpeed(packet, out var runner, out var walk, out var run);
                (Of(runner).Walk, Of(runner).Run) = (walk, run);
                break;
            case CombatProtocol.Vitals:
                var vitals = CombatProtocol.ReadVitals(packet);
                // A packet that carries no health sets it to 0.
                Of(vitals.UniqueId).Hp = vitals.Hp ?? 0;
                break;
            default:
                // An opcode without a case ends the benchmark, so that no packet is skipped and
                // makes the reading look cheaper.
                throw new InvalidOperationException($"0x{packet.Opcode:X4} isn't read");
        }
    }

    /// <summary>
    /// Finds or creates the entry with a single lookup, so news of somebody who never spawned makes
    /// one without a Record. The reference into the dictionary is used up here and doesn't outlive
    /// a later change to it.
    /// </summary>
    Somebody Of(uint uid) => CollectionsMarshal.GetValueRefOrAddDefault(all, uid, out _) ??= new();

    /// <summary>
    /// Positions in packets count from the corner of their region. Adding the region's own offset
    /// makes places in different regions comparable, which the way from Place to Goal needs.
    /// </summary>
    static Vector3 ToWorld(int region, float x, float y, float z) =>
        new(MapConstants.RegionX(region) * MapConstants.RegionSize + x, y, MapConstants.RegionY(region) * MapConstants.RegionSize + z);

    sealed class Somebody
    {
        public SpawnedObject? Record;
        public Vector3 Place, Way;
        public Vector3? Goal;
        public float Yaw, Walk, Run;
        public uint Hp;
    }
}

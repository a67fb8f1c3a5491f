/*
 * Times the frames of a player who is sent east from the village, while a hook makes file reading
 * slow. Run fills a temporary folder with practice data, points ClientFiles at it, opens the host
 * and hands over to Measure. Measure enters the village, hangs its hook on the client files, sends
 * the new speed and the goal as packets, and then runs frames at the pace of a real screen. The
 * hook and the frame loop share isFrame and inFrames, which tell reads made inside a frame from
 * those made between frames.
 */
using System.Diagnostics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Stage;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Bench;

/// <summary>
/// A ride through land whose models nobody has seen yet. He is four times as fast as a horse, and the disk four times as fast
/// as an old one, so that it ends soon. Nothing is drawn.
/// </summary>
static class Ride
{
    const int Regions = 3; // to the east
    const float Speed = 240; // units a second
    const int FileMs = 2; // for each file, one at a time
    const int FrameRate = 60;
    const double Jerk = 50; // ms

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("bench-ride");
        try
        {
            PracticeFolder.Make(folder.FullName);
            Estates.Write(new(folder.FullName));
            // Disposed when the try block is left, so before the finally block deletes the folder
            // the host was opened over.
            using var host = World.Open();
            host.DrawEvery = int.MaxValue;
            ClientFiles.Root = folder.FullName;
            ClientFiles.Reload();
            Measure(host);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    static void Measure(EngineHost host)
    {
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var world = Village.Enter(GameData.Load(ClientFiles.Files));
        Village.Run(Village.Settled);

        // The lock makes the disk serve one reader at a time: if three threads ask at once, the
        // last waits about 6 ms.
        var (inFrames, isFrame, disk) = (0, false, new Lock());
        ClientFiles.Files.Reading = (_, _, _) =>
        {
            // Reads by workers don't count, as they don't hold up the frame; so one thread alone
            // raises inFrames.
            if (isFrame && MainThread.IsHere)
                inFrames++;
            lock (disk)
                Thread.Sleep(FileMs);
        };
        // The speed goes ahead of the way, so that the move is made at it.
        Village.Take(world, Pace());
        Village.Take(world, Way());
        // Distance by speed gives seconds, and these by the frame rate the number of frames that
        // the ride takes.
        var times = new double[(int)(Regions * MapConstants.RegionSize / Speed * FrameRate)];
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            isFrame = true;
            host.Frame(1f / FrameRate);
            isFrame = false;
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // Workers go on meanwhile.
            if (1000.0 / FrameRate - times[i] is > 0 and var rest)
                Thread.Sleep(TimeSpan.FromMilliseconds(rest));
        }
        ClientFiles.Files.Reading = null;
        Console.WriteLine($"a ride through new land: {inFrames} files read within frames");
        Console.WriteLine(FormattableString.Invariant(
            $"a ride through new land: {times.Count(static time => time > Jerk)} of {times.Length} frames over {Jerk} ms, the longest {times.Max():0} ms"));
    }

    static Packet Pace()
    {
        var packet = new Packet(MovementProtocol.SpeedUpdate);
        packet.WriteUInt32(Village.MyId);
        packet.WriteSingleArray<float>([Speed, Speed]);
        return packet;
    }

    static Packet Way()
    {
        var packet = new Packet(MovementProtocol.MoveUpdate);
        packet.WriteUInt32(Village.MyId);
        packet.WriteUInt8(1);
        packet.WriteUInt16(Names.Regions.Village + Regions);
        packet.WriteInt16Array<short>([960, 0, 1000]);
        packet.WriteUInt8(0);
        return packet;
    }
}

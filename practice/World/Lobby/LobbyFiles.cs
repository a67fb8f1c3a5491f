using System.Globalization;
using System.Numerics;
using System.Text;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Lobby;

/// <summary>What the title plays: its options, and a flight down to the lake where the characters wait.</summary>
public static class LobbyFiles
{
    const string Archive = "Media", Script = @"script\intro\lake.txt";
    const float Hour = 18.4f, GreatestDistance = 400;

    // Where the camera is and what it looks at, both above the ground there, at a second.
    static readonly (float Time, Vector3 Eye, Vector3 Target)[] flight =
    [
        (0, new(900, 150, 1500), new(300, 40, 500)),
        (4, new(520, 170, 1150), new(60, 30, 100)),
        (8, new(300, 130, 1030), new(60, 10, 80)),
        (12, new(110, 92, 920), new(68, 0, 60)),
    ];

    public static void Write(PracticeFolder folder)
    {
        folder.WriteLatin(Archive, "type.txt", "Language = \"English\"\r\n");
        folder.WriteLatin(Archive, @"config\option.txt", $"// What the title shows.\r\nIntroName = \"{Script}\"\r\n");
        folder.WriteLatin(Archive, Script, IntroScript(new StageLand()));
    }

    /// <summary>Says whether the server was made of two.</summary>
    public static void WriteMerged(string gameFolder, bool isMerged)
    {
        var folder = new PracticeFolder(gameFolder);
        folder.WriteText(Archive, LobbyUnity.ServerFile, $"Open \"{(isMerged ? 1 : 0)}\"\r\n");
    }

    static string IntroScript(StageLand land)
    {
        var (x, z) = (MapConstants.RegionX(land.Origin), MapConstants.RegionY(land.Origin));
        var script = new StringBuilder("[CAMERA]\r\nAREA=Mere\r\n");
        var yaw = MathF.PI;
        for (var i = 0; i < flight.Length; i++)
        {
            var (time, eye, target) = (flight[i].Time, Above(flight[i].Eye), Above(flight[i].Target));
            var way = Vector3.Normalize(target - eye);
            // The camera turns as the numbers go, not the short way.
            yaw += MathF.IEEERemainder(MathF.Atan2(way.X, way.Z) - yaw, MathF.Tau);
            var distance = Math.Min(Vector3.Distance(eye, target), GreatestDistance);
            var seen = eye + distance * way;
            Line($"{i} S_CameraInsert {time} {x} {z} {seen.X} {seen.Y} {seen.Z} {-MathF.Asin(way.Y)} {yaw} 0 {distance}");
        }
        Line($"[SCRIPT]\r\n0 S_SetWorldTime {Hour}");
        Line($"[END]");
        return script.ToString();

        Vector3 Above(Vector3 place) => place with { Y = land.Height(place.X, place.Z) + place.Y };
        void Line(FormattableString line) => script.Append(line.ToString(CultureInfo.InvariantCulture)).Append("\r\n");
    }
}

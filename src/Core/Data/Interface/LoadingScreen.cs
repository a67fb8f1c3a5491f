using KestravaSecurityApi;
using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>Which picture a loading screen shows, and where its parts stand on one of 1600 x 1200.</summary>
public static partial class LoadingScreen
{
    /// <summary>Why the player waits.</summary>
    public const int ModeEnterWorld = 0, ModeRebirth = 1, ModeTeleport = 2, ModeTeleportOther = 3, ModeThief = 4;

    public const float ScreenWidth = 1600, ScreenHeight = 1200;

    public const string Folder = @"interface\loading\", FormPicture = Folder + "loading_form.ddj",
        GaugePicture = Folder + "gauge_loading.ddj", TextPicture = Folder + "nowloading.ddj";

    /// <summary>How much of what a covering picture is too high is cut off at the top.</summary>
    public const float FillTopShare = 0.3f;

    public static readonly PlaceRect FormRect = new(241, 973, 1121, 64), GaugeRect = new(268, 985, 1064, 20), TextRect = new(268, 1025, 252, 35);

    /// <param name="random">Chooses among the pictures of entering the world.</param>
    public static string? Picture(int mode, ushort region, int random) => mode switch
    {
        ModeEnterWorld => $"{Folder}loading_europe_{(random & 1) + 1}.ddj",
        ModeRebirth => Folder + "loading_rebirth.ddj",
        ModeTeleport or ModeTeleportOther => RegionPicture(region),
        ModeThief => Folder + "loading_thief2.ddj",
        _ => null,
    };

    public static string RegionPicture(ushort region) => $"{Folder}{RegionName(region)}.ddj";

    public static string RegionName(ushort region) => region switch
    {
        19001 => "loading_valley",
        19019 => "loading_pharaoh",
        21067 or 21569 or 22347 => "loading_desert",
        23088 => "loading_alex",
        23180 or 23183 or 23436 or 23439 or 24734 or 24993 or 25244 or 25761 => "loading_river",
        23406 or 25532 or 25533 or 25788 or 25789 or 25792 or (>= 26044 and <= 26046) or (>= 26300 and <= 26302) or 26790 => "loading_loksan",
        23603 => "loading_thiefzone",
        23687 => "loading_hotan",
        23856 => "loading_pharos",
        24758 => "loading_thief",
        25000 => "loading_zangan",
        25163 or 25945 or 26457 => "loading_port2",
        26265 => "loading_dunwhang",
        26959 => "loading_constantinople",
        27244 => "loading_samarkand",
        32769 => "loading_dungeons_donwhang",
        >= 32770 and <= 32775 => "loading_royalmausoleum",
        _ => "loading_china_1",
    };

    /// <summary>The region that a teleport notice goes on with; 0 when it ends before.</summary>
    public static ushort ReadRegion(Packet packet) => packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : (ushort)0;

    /// <summary>Where a picture of 4:3 lies so that it covers a screen.</summary>
    public static PlaceRect FillRect(float width, float height)
    {
        (width, height) = (Math.Max(0, width), Math.Max(0, height));
        var unit = Math.Max(width / 4, height / 3);
        return new((width - unit * 4) / 2, (height - unit * 3) * FillTopShare, unit * 4, unit * 3);
    }
}

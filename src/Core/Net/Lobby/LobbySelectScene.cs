using ZyrMobile.Data;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>A place in a scene's region.</summary>
/// <param name="Yaw">Radians, as game files turn things.</param>
public readonly record struct LobbyScenePlace(float X, float Y, float Z, float Yaw);

/// <summary>Where the characters of an account stand, and how the camera moves among them.</summary>
public sealed partial class LobbySelectScene
{
    public const string OldScreenRow = "CLIENT_OLD_CHARACTER_SELECTION_SCREEN";
    public const int GameRegion = 26961, OldRegion = 24508;

    public static readonly LobbyScenePlace[] NoPlaces = [];

    public static LobbySelectScene Game { get; } = new()
    {
        Region = GameRegion,
        entry = [[60, -15, 700, 0.1f, 3, 0, 30], [60, -15, 660, 0.1f, 3, 0, 30]],
        region =
        [
            [60, -15, 660, 0.1f, 3, 0, 30], [100, 0, 625, -0.1f, 2.2f, 0, 30],
            [150, -10, 642, -0.01f, 1.8f, 0, 30], [165.2f, -33.9f, 640.3f, 0.62f, 2.53f, 0, 30],
        ],
        LineStart = new(95, -27.6f, 654, 3.2f),
        LineEnd = new(29, -27.6f, 644, 3.35f),
        Box = new(155, -20, 652, 3),
        IdolEurope = new(157, -20, 654.4f, 3.31f),
        IdolChina = new(156.2f, -20, 651.6f, 3.03f),
        Lizard = new(155.6f, -20, 651.6f, 3),
        ZoomDistance = 8,
        dropStanding = 28.779172897338867,
        dropSittingMan = 29,
        dropSittingWoman = 30,
    };

    /// <summary>The scene that servers can switch back to.</summary>
    public static LobbySelectScene Old { get; } = new()
    {
        Region = OldRegion,
        entry = [[486.626f, 10.39f, 224.418f, 0.099f, 0.753f, 0, 80], [502.171f, 8.125f, 241.01f, 0.099f, 0.753f, 0, 80]],
        region =
        [
            [502.171f, 8.125f, 241.01f, 0.099f, 0.753f, 0, 80], [504.531f, 8.125f, 235.514f, 0.099f, 1.165f, 0, 80],
            [478.134f, 10.767f, 231.172f, 0.099f, 1.333f, 0, 80], [376.72f, 7.733f, 204.31f, 0.8f, 0.809f, 0, 6.7f],
        ],
        LineStart = new(460.835f, 0.626f, 233.131f, -0.955f),
        LineEnd = new(490.574f, 0.986f, 194.903f, -0.828f),
        Box = new(155, 7.7351f, 652, 3),
        IdolEurope = new(378, 7.7351f, 207, 5),
        IdolChina = new(380.5f, 7.7351f, 208, 5),
        Lizard = new(380, 7.7351f, 208, 3),
        ZoomDistance = 11.8f,
    };

    // Each pose is x, y, z, pitch, yaw, roll and distance.
    float[][] entry = [], region = [];

    /// <summary>How far the camera aims below the height of a head.</summary>
    double dropStanding, dropSittingMan, dropSittingWoman;

    LobbySelectScene()
    {
    }

    public int Region { get; private init; }

    /// <summary>The characters of a page stand between these.</summary>
    public LobbyScenePlace LineStart { get; private init; }
    public LobbyScenePlace LineEnd { get; private init; }
    public LobbyScenePlace Box { get; private init; }
    public LobbyScenePlace IdolEurope { get; private init; }
    public LobbyScenePlace IdolChina { get; private init; }
    public LobbyScenePlace Lizard { get; private init; }

    /// <summary>From the camera to a chosen character.</summary>
    public float ZoomDistance { get; private init; }

    public IReadOnlyList<LobbyCameraKey> EntryKeys => [.. entry.Select((pose, i) => Key((float)(i * EntrySeconds), pose))];

    public static LobbySelectScene For(ClientSettings? settings) =>
        BrenxWorldSwitches.Row(settings, OldScreenRow, out var on) && on ? Old : Game;

    public LobbyCameraKey Key(float t, float x, float y, float z, float pitch, float yaw, float roll, float distance) =>
        new(t, (byte)MapConstants.RegionX(Region), (byte)MapConstants.RegionY(Region), x, y, z, pitch, yaw, roll, distance);

    public LobbyCameraKey Key(float t, IReadOnlyList<float> values) =>
        Key(t, values[0], values[1], values[2], values[3], values[4], values[5], values[6]);

    /// <summary>The view of all characters.</summary>
    public LobbyCameraKey Overview(float t) => Key(t, entry[^1]);

    /// <summary>The view of one character's face, from before it and a little from the side.</summary>
    /// <param name="height">Where <see cref="HeadHeight"/> looks.</param>
    public LobbyCameraKey CloseUp(LobbyScenePlace place, float height) =>
        Key(SelectSeconds, place.X + 2, height, place.Z + 2, 0, 0.3925f - place.Yaw, 0, ZoomDistance);

    /// <summary>The way to the choice of a race, or back from it.</summary>
    public IReadOnlyList<LobbyCameraKey> RegionKeys(bool back) =>
        [.. region.Select((_, i) => Key((float)(i * RegionSelectSeconds / (region.Length - 1)), region[back ? ^(i + 1) : i]))];

    /// <summary>Where the camera looks to see a face.</summary>
    /// <param name="size">The body's height factor.</param>
    public float HeadHeight(float size, bool seated, bool female) => (float)((seated, female) switch
    {
        (false, _) => size * (female ? 15.0 : 16.0) - dropStanding,
        (true, true) => size * 8.5 - dropSittingWoman,
        (true, false) => size * 9.0 - dropSittingMan,
    });

    /// <summary>Where characters stand, page by page; those of a page that isn't full spread out evenly.</summary>
    public LobbyScenePlace[] Places(int count, int perPage)
    {
        if (count < 1 || perPage < 1)
            return NoPlaces;
        var places = new LobbyScenePlace[count];
        for (var i = 0; i < count; i++)
        {
            var slot = i % perPage + 1;
            var along = slot / ((i / perPage == count / perPage ? count % perPage : perPage) + 1f);
            places[i] = new(
                LineStart.X + (LineEnd.X - LineStart.X) * along, LineStart.Y + (LineEnd.Y - LineStart.Y) * slot / (perPage + 1),
                LineStart.Z + (LineEnd.Z - LineStart.Z) * along, LineStart.Yaw + (LineEnd.Yaw - LineStart.Yaw) * along);
        }
        return places;
    }
}

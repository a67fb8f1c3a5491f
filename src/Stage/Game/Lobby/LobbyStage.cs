using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The piece of the world behind the lobby's screens. So far it is empty.</summary>
public sealed class LobbyStage : Component
{
    public SceneObject Props { get; private set; } = null!;
    public bool Ready => true;

    public static LobbyStage Create(Camera camera)
    {
        var stage = new SceneObject("Lobby stage").Add<LobbyStage>();
        stage.Props = new("Props", stage.Owner);
        return stage;
    }

    public void Show(int originRegion, IReadOnlyList<int> regions, float hour, bool fadeHour) { }
    public void FadeToHour(float hour) { }
    public void ClearProps() { }
    public void Look(ReadOnlySpan<float> values, Vector3 offset) { }
    public Vector3 ToWorld(int regionX, int regionZ, float x, float y, float z) => new(x, y, z);
    public Vector3 RegionOffset(int region) => default;
}

using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Which ring lies under whom the player selected, and how large it is.
public sealed partial class ZyrGroundDecal
{
    /// <summary>Its width in units.</summary>
    public const float Size = 12;
    public const int FrameGround = 0, FrameOther = 1, FramePlayer = 2, FrameMonster = 3;

    /// <summary>By frame.</summary>
    public static readonly string[] Textures = [@"effect\select_01.ddj", @"effect\select_02.ddj", @"effect\select_03.ddj", @"effect\select_04.ddj"];

    public static int FrameOf(SpawnKind kind) => kind switch
    {
        SpawnKind.Player => FramePlayer,
        SpawnKind.Monster or SpawnKind.Cos => FrameMonster,
        _ => FrameOther,
    };

    /// <param name="entity">Null hides it.</param>
    public void Follow(ZyrEntity? entity)
    {
        if (entity == null)
            Hide();
        else
            (followed, Point, Frame, Visible) = (entity, entity.Position, FrameOf(entity.Kind), true);
    }
}

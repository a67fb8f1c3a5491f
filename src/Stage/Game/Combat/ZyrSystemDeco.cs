using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Effects that last on somebody while something holds: a buff, a state, a worn thing.</summary>
public sealed class ZyrSystemDeco
{
    /// <summary>The companion that flies for its bearer; null for none.</summary>
    public ZyrHawk? Hawk => null;

    /// <param name="creator">He cast it himself.</param>
    /// <param name="startList">Shows its beginning, too.</param>
    /// <param name="endAtOnce">It only shows that something happened.</param>
    public static ZyrSystemDeco? Start(
        GameData data, ZyrEntity? owner, IReadOnlyList<SkillEffectRow>? rows, bool creator, bool startList, bool endAtOnce, SkillInfo? skill) => null;

    /// <summary>Shows that an item is put on or used; false for one without such effects.</summary>
    public static bool PlayItem(GameData data, ZyrEntity? owner, RefObject item, int state) => false;

    /// <summary>Shows one phase of such effects and nothing that lasts.</summary>
    /// <param name="keep">Lets them run out.</param>
    /// <param name="soundAt">Null for where the owner stands.</param>
    public static void RunList(GameData data, ZyrEntity? owner, IReadOnlyList<SkillEffectRow>? rows, int phase, bool keep, Vector3? soundAt = null)
    {
    }

    /// <summary>Runs once a frame for all.</summary>
    public static void Tick()
    {
    }

    /// <param name="endList">Shows its end, too.</param>
    public void End(bool endList) { }

    /// <summary>Removes it at once.</summary>
    public void Drop() { }

    /// <summary>Shows its lasting effects again on another model.</summary>
    public void Replay() { }
}

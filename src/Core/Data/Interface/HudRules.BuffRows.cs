namespace ZyrMobile.Data;

// Icons of buffs above and of curses below, in rows. Places are HUD units.
public static partial class HudRules
{
    public const int BuffsPerRow = 8, BuffStepX = 23, BuffStepY = 27;

    // Between the buffs and the curses.
    const int LowerGap = 2;

    static readonly int Curse = SkillParams.Code("bbuf");

    public static (int X, int Y) BuffCell(int index)
    {
        var (row, column) = Math.DivRem(Math.Max(0, index), BuffsPerRow);
        return (column * BuffStepX, row * BuffStepY);
    }

    /// <summary>An empty row keeps its height.</summary>
    public static int BuffRows(int count) => count < 1 ? 1 : (count - 1) / BuffsPerRow + 1;

    public static (int X, int Y) CurseCell(int index, int buffCount)
    {
        var (x, y) = BuffCell(index);
        return (x, y + BuffRows(buffCount) * BuffStepY + LowerGap);
    }

    public static (int Width, int Height) BoardSize(int buffCount, int curseCount) =>
        (BuffsPerRow * BuffStepX, (BuffRows(buffCount) + BuffRows(curseCount)) * BuffStepY);

    /// <summary>How full the gauge of something that runs out is; without a duration it is full.</summary>
    public static float BuffFraction(double remaining, double total)
    {
        var fraction = remaining / total;
        return total > 0 && double.IsFinite(total) && !double.IsNaN(fraction) ? (float)Math.Clamp(fraction, 0, 1) : 1;
    }

    public static bool IsCurseBuff(IReadOnlyList<int>? skillParams) => SkillParams.HasAny(skillParams, Curse);

    /// <summary>Whether a linked buff shows on its caster's board.</summary>
    public static bool TracedOnBoard(IReadOnlyList<int>? skillParams) => !SkillParams.Link(skillParams, out var fourth) || fourth != 0;
}

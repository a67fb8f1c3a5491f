namespace ZyrMobile.Effects;

/// <summary>
/// How many effects of fights may begin in one frame. Others leave room for what the player does and suffers, so that a
/// crowd's blows never cost him the sight of his own.
/// </summary>
public struct EffectAllowance
{
    public const int All = 64, Others = 24;

    int frame, others, all;

    /// <summary>Asks for one; false when there were enough.</summary>
    public bool Take(int frame, bool mine)
    {
        if (this.frame != frame)
            (this.frame, others, all) = (frame, 0, 0);
        if (all >= All || !mine && others >= Others)
            return false;
        all++;
        if (!mine)
            others++;
        return true;
    }
}

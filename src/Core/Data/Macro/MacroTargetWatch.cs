namespace ZyrMobile.Data;

/// <summary>Notices that a fight gets nowhere, and leaves such monsters alone for a while. Places are in metres.</summary>
public sealed class MacroTargetWatch
{
    public const int MaxSkipped = 64;
    public const float SkipSeconds = 30;

    /// <summary>Metres after which the player counts as moving.</summary>
    public const float MyProgress = 0.5f;

    /// <summary>The server's refusal of a way that something blocks.</summary>
    public const ushort PathInterrupted = 0x3010;

    /// <summary>Abnormal states that hold the player where he is: nobody can blame the monster.</summary>
    public const uint HoldingStates = 0x42C1;

    readonly MacroTimes<uint> skipped = new(MaxSkipped);
    uint target, hp;
    float fromX, fromZ, distance, since;
    int castsThen;

    public bool Skipped(uint uid, float now) => skipped.Ahead(uid, now);

    public void Skip(uint uid, float now, float seconds = SkipSeconds)
    {
        if (uid == 0)
            return;
        skipped.Set(uid, now + seconds);
        if (uid == target)
            Restart();
    }

    /// <param name="metres">Its distance.</param>
    /// <param name="casts">Changes with each cast of the player that begins or ends.</param>
    /// <param name="running">An action of his is under way.</param>
    /// <param name="held">He can't move.</param>
    /// <returns>True when nothing has happened for too long; the monster is left alone from then on.</returns>
    public bool Stuck(uint uid, float metres, float myX, float myZ, uint hp, int casts, bool running, bool held, float now)
    {
        var (dx, dz) = (myX - fromX, myZ - fromZ);
        if (uid == 0 || uid != target || !running || held || dx * dx + dz * dz >= MyProgress * MyProgress
            || distance - metres > MacroHunt.Progress || hp < this.hp || casts != castsThen)
        {
            (target, distance, fromX, fromZ, this.hp, castsThen, since) = (uid, metres, myX, myZ, hp, casts, now);
            return false;
        }
        // Who heals himself makes no progress for us.
        this.hp = hp;
        if (now - since < MacroHunt.StuckAfter)
            return false;
        Skip(uid, now);
        return true;
    }

    /// <summary>Begins anew with the next target.</summary>
    public void Restart() => target = 0;

    public void Reset()
    {
        Restart();
        skipped.Clear();
    }
}

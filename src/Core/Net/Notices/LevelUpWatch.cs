namespace ZyrMobile.Net;

/// <summary>Notices that the player's character has risen.</summary>
public sealed class LevelUpWatch
{
    MyCharacter? me;
    byte level;

    /// <summary>Whether he has risen since this was asked last.</summary>
    public bool Observed(MyCharacter? now)
    {
        // After a teleport he is described anew, and has not risen.
        var rose = now != null && now == me && now.Level > level;
        (me, level) = (now, now?.Level ?? 0);
        return rose;
    }
}

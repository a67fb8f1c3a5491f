namespace ZyrMobile.Net;

/// <summary>More experience for everybody for a while, which players of the server have won together.</summary>
/// <param name="Mission">Names it.</param>
/// <param name="Key">Tells it from others of the same name.</param>
/// <param name="SecondsLeft">When the server told of it; 0 for one without an end.</param>
public sealed record ServerEventMission(uint Mission, uint Key, uint TotalSeconds, uint SecondsLeft, int ExpPercent, int SkillExpPercent)
{
    /// <summary>0 for one without an end.</summary>
    public long TotalMs => SecondsLeft == 0 ? 0 : TotalSeconds * 1000L;
    public long ElapsedMs => SecondsLeft == 0 ? 0 : ((long)TotalSeconds - SecondsLeft) * 1000;
}

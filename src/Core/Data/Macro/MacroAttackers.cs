/*
 * Keeps the time of a uid's last noted attack, which Recent compares with the caller's clock.
 */
namespace ZyrMobile.Data;

/// <summary>Who attacked the player lately.</summary>
public sealed class MacroAttackers
{
    public const int Max = 64;
    public const float WithinSeconds = 5;

    readonly MacroTimes<uint> attacks = new(Max);

    public void Note(uint uid, float now)
    {
        if (uid != 0)
            attacks.Set(uid, now);
    }

    /// <summary>
    /// Noted at 10, it counts up to 15; a now before 10 gives false.
    /// </summary>
    public bool Recent(uint uid, float now) => attacks.TryGet(uid, out var at) && now - at is >= 0 and <= WithinSeconds;
    public void Forget(uint uid) => attacks.Remove(uid);
    public void Clear() => attacks.Clear();
}

using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The marks over players' heads.
public sealed partial class ZyrPagesFeature
{
    /// <summary>What a player's head mark depends on.</summary>
    /// <param name="Cape">Team in free fights, 0 and 255 for none.</param>
    /// <param name="JobState">4 without a job suit.</param>
    public readonly record struct MarkInputs(byte MarkFlags, byte Cape, byte JobState, bool GuildAtWar);

    /// <summary>False for somebody of whom nothing is known.</summary>
    public Func<ZyrEntity?, (bool Found, MarkInputs Inputs)>? MarkInputsOf { get; set; }
    public Action<ZyrEntity, bool>? ShowBeginner { get; set; }

    /// <summary>The marks over the player's own head.</summary>
    public byte MyMarkByte => 0;
}

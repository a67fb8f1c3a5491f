using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player asks others.
public sealed partial class WorldServices
{
    (Packet? Question, double At) asked;

    /// <summary>Asks another player for something. The second half of a double click asks him nothing again.</summary>
    /// <returns>False when nothing went out.</returns>
    public bool Ask(Packet question)
    {
        var isSecond = Input.Now - asked.At < UiInput.TapPause && asked.Question is { } last && last.Opcode == question.Opcode &&
            last.GetBytes().AsSpan().SequenceEqual(question.GetBytes());
        if (isSecond || !TrySend(question))
            return false;
        asked = (question, Input.Now);
        return true;
    }
}

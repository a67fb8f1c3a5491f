using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What is asked before one attacks the innocent.
public sealed partial class PlayerActions
{
    static readonly Vector4 attackQuestionColor = new(1, 0xD6 / 255f, 0x5A / 255f, 1);

    void AskForcedAttack(ZyrEntity prey, string? name)
    {
        if (Questions is not { IsOpen: false } box)
            return;
        var uid = prey.UniqueId;
        box.Ask(null, $"[{name}] is an ordinary player.\nAttacking by force makes you an offender,\nand killing makes you a murderer.",
            "Attack anyway?", attackQuestionColor, "Attack", "Cancel", yes =>
            {
                // Once he has left, another one may have his number.
                if (yes && my.Figure.Lives() && people.Find(uid) is { Gone: false, Dead: false } still && sides.Judge(still, forced: true).Name == name)
                    AttackPk(still, forced: true, ask: false);
            });
    }
}

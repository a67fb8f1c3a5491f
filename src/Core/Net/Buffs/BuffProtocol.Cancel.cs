using KestravaSecurityApi;
using ZyrMobile.Data;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Net;

// Buffs that the player ends by hand.
public static partial class BuffProtocol
{
    /// <summary>Whether the player may end a buff: not at all, at once, or after a question.</summary>
    public enum CancelKind { None, Cancel, Confirm }

    /// <summary>Stands for a bad state that shows as a buff.</summary>
    public const uint PseudoStateId = 0xC0000000;

    /// <param name="linked">The skill links its buffs, so the token tells which one.</param>
    public static Packet Cancel(uint skillId, uint token, bool linked)
    {
        var packet = ActionProtocol.Start(ActionProtocol.ActionKind.Dispel);
        packet.WriteUInt32(skillId);
        if (linked && token != 0)
            packet.WriteUInt32(token);
        packet.WriteUInt8(ActionProtocol.NoTarget);
        return packet;
    }

    /// <summary>After the player said yes.</summary>
    public static Packet ConfirmedCancel(uint skillId) => Cancel(skillId, 0, linked: false);

    public static CancelParams CancelParamsOf(SkillInfo skill) => new(skill.HasNbuf, skill.HasLnks, skill.HasCbuf);

    /// <param name="known">The game files know the skill.</param>
    public static CancelKind CanCancel(uint skillId, bool known, CancelParams skill) =>
        !known || skill is { Nbuf: true, Lnks: false } ? CancelKind.None
        : skill.Cbuf ? CancelKind.Confirm
        : skillId == PseudoStateId ? CancelKind.None
        : CancelKind.Cancel;

    /// <summary>Whether the board shows its button.</summary>
    public static bool OffersCancel(CancelKind kind, bool lowerRow, bool isState) => kind != CancelKind.None && !lowerRow && !isState;

    public static string CancelText(Func<string, string?>? texts) => Resolve(texts, "UIIS_CTL_DELETE", "Remove");

    public static string ConfirmTitle(Func<string, string?>? texts) => Resolve(texts, "UIIT_STT_CONFIRM_BOX", "Confirmation window");

    public static string ConfirmText(Func<string, string?>? texts) =>
        Resolve(texts, "UIIT_MSG_QUESTION_MIRELMALL_ITEM_USE_CANCLE_1", "Will you cancel the use of the selected item?") + "\n"
        + Resolve(texts, "UIIT_MSG_QUESTION_MIRELMALL_ITEM_USE_CANCLE_2", "If you cancel the use of the selected item, its effect will be lost.");

    /// <summary>What a skill says about ending its buff by hand.</summary>
    public readonly record struct CancelParams(bool Nbuf, bool Lnks, bool Cbuf);
}

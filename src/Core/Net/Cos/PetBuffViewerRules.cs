using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The small icons of somebody's buffs in the windows of pets, party members and targets.</summary>
public static class PetBuffViewerRules
{
    /// <summary>Icons in a row below a pet's panel, their distance and their size, in HUD units.</summary>
    public const int PerRow = 7, Step = 17, Icon = 14;
    public const double RefreshSeconds = 1;

    /// <summary>The kind of such a record that tells how long a pet's buff lasts.</summary>
    public const byte SkillTimeKind = 8;

    const int SkillTimeLength = 13;

    /// <summary>Whether a buff that should hide its owner does not, which its icon tells.</summary>
    /// <param name="decorations">Parameters of the skills whose looks run on him.</param>
    public static bool Admitted(IReadOnlyList<int>? skillParams, IReadOnlyList<IReadOnlyList<int>>? decorations) =>
        BuffTooltip.IsRevealed(skillParams, decorations);

    /// <summary>Reads how long a pet's buff lasts, which shares its opcode with the times of other things: false for those.</summary>
    public static bool TryReadSkillTime(Packet packet, out uint pet, out uint token, out int ms)
    {
        (pet, token, ms) = (0, 0, 0);
        if (packet.RemainingRead() < SkillTimeLength || packet.ReadUInt8() != SkillTimeKind)
            return false;
        (pet, token, ms) = (packet.ReadUInt32(), packet.ReadUInt32(), (int)packet.ReadUInt32());
        return true;
    }
}

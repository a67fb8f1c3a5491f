using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The icon that asks the player to look at the shrines' reputation; <see cref="ReputationProtocol.FromGuide"/> is the answer.</summary>
public static class ReputationIconProtocol
{
    public const ushort Icon = 0x34E1;
    public const string Picture = @"interface\ifcommon\com_grad_icon.ddj", TooltipKey = "UIIT_STT_EGYPT_REPUTATION_ICON_TOOLTIP";

    /// <summary>Whether the icon is due; null for a notice that tells nothing.</summary>
    public static bool? ReadIcon(Packet packet) => packet.RemainingRead() == 0 ? null : packet.ReadUInt8() switch { 0 => false, 1 => true, _ => null };
}

using ZyrMobile.Effects;

namespace ZyrMobile.Stage.Game;

/// <summary>Keeps the sky as it is where the server says so.</summary>
public sealed class ZyrClimateFeature : WorldFeature
{
    protected override void Attached() => On(ClimateProtocol.Opcode, static packet =>
    {
        if (ClimateProtocol.TryRead(packet, out var option, out var value) && option == ClimateProtocol.FixedSkyOption)
            FixedSky.SetOption(value);
    });
}

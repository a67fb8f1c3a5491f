using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The structures of a fortress on its map, where they are built, repaired and upgraded.</summary>
sealed class FortressMapWindow(WindowContext context, ZyrFortressFeature feature) : FortressWindowBase(context, feature, "Fortress map", 828, 450)
{
    protected override string LayoutFile => "iffortressmap.txt";

    /// <param name="talk">What was asked of the one who manages them: he and his fortress.</param>
    public void Open(FortressRequest talk)
    {
    }

    /// <summary>Every notice about fortresses.</summary>
    public void OnFortressPacket(Packet packet)
    {
    }

    /// <summary>An answer about a repaired or destroyed structure, from its first byte.</summary>
    public void OnManagePacket(Packet packet)
    {
    }

    /// <summary>A structure was built, upgraded, repaired or destroyed.</summary>
    public void OnStructureAnswer(FortressAnswer answer)
    {
    }

    /// <summary>How long the upgrades still take.</summary>
    public void SetUpgradeTimes(IReadOnlyList<(uint Zone, uint Minutes)> times)
    {
    }

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
    }

    protected override void Built(PcWindow window)
    {
    }
}

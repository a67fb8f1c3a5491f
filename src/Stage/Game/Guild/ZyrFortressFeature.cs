using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What the NPCs of a fortress do for its guild.</summary>
public sealed class ZyrFortressFeature : WorldFeature
{
    /// <summary>Shows text and coloured lines in the open talk; false without one.</summary>
    public Func<string, IEnumerable<(string Label, Action? Run, uint Argb)>, bool>? ShowPage { get; set; }

    /// <summary>Writes the talk's main page anew.</summary>
    public Action? RewriteTalk { get; set; }

    /// <summary>Text key of the line that ends a talk with such an NPC.</summary>
    public static string? EndKey(IReadOnlyList<byte> modes) => null;

    public IEnumerable<(string Label, Action? Run, uint Argb)>? OptionsFor(ZyrEntity npc, IReadOnlyList<byte> modes) => null;
    /// <summary>What items of the war ask about the fortress here.</summary>
    public FortressFacts ItemFacts => default;
    public void SetGateState(ushort state) { }
}

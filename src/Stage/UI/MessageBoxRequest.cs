using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>Something that the message box is to ask or tell.</summary>
/// <param name="Shape">A question, a notice (simple) or a text to type.</param>
sealed record MessageBoxRequest(MessageBoxShape Shape)
{
    public string? Title { get; init; }

    /// <summary>Came with a packet: the player expects nothing, whenever the box's turn comes.</summary>
    public bool IsByServer { get; } = PacketRouter.IsDelivering;

    /// <summary>On <see cref="Clock.Real"/>.</summary>
    public double AskedAt { get; } = Clock.Real;

    /// <summary>Lines without a colour have the layout's.</summary>
    public required IReadOnlyList<(string? Text, Vector4? Color)> Lines { get; init; }

    /// <summary>There is nothing to choose: one button closes the box.</summary>
    public bool HasOneButton { get; init; }

    /// <summary>Own texts for the buttons.</summary>
    public string? Yes { get; init; }
    public string? No { get; init; }

    /// <summary>Enter doesn't press the only button, since that one breaks something off.</summary>
    public bool OnlyCancels { get; init; }

    /// <summary>A question that ends with the moment it belongs to; only one of each number above 0 is asked.</summary>
    public int? Number { get; init; }

    // For questions whose texts need a wider box, in desktop pixels; 0 for the usual one.
    public int Width { get; init; }
    public int TextShift { get; init; }
    public int ButtonShift { get; init; }

    public string? Initial { get; init; }
    public int Limit { get; init; }
    public bool Numeric { get; init; }
    public NumPadKind Pad { get; init; }
    public long Least { get; init; }
    public long? Most { get; init; }

    public Action<bool>? Answer { get; init; }
    public Action? Closed { get; init; }
    public Action<string?>? Done { get; init; }

    /// <param name="typed">Null when the player typed nothing or cancelled.</param>
    public void End(bool yes, string? typed)
    {
        Handlers.Run(Answer, yes, "to take the answer to a question");
        Handlers.Run(Closed, "when a notice was closed");
        Handlers.Run(Done, typed, "to take a typed text");
    }
}

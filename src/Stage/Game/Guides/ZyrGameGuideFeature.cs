namespace ZyrMobile.Stage.Game;

/// <summary>Explains the game while it is played.</summary>
public sealed class ZyrGameGuideFeature : WorldFeature
{
    /// <summary>Walks to where a quest begins or goes on.</summary>
    public Func<uint, bool>? GoTo { get; set; }

    public void AcademyWindowShown() { }

    /// <summary>The player did something that the guide may explain; false without a guide.</summary>
    /// <param name="condition">What exactly, by the kind.</param>
    public static bool Trigger(int kind, uint condition) => false;

    /// <summary>Closes the guide; false when it wasn't open.</summary>
    public bool EscClose() => false;
}

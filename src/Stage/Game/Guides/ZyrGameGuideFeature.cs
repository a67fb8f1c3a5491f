namespace ZyrMobile.Stage.Game;

/// <summary>Explains the game while it is played.</summary>
public sealed class ZyrGameGuideFeature : WorldFeature
{
    /// <summary>Walks to where a quest begins or goes on.</summary>
    public Func<uint, bool>? GoTo { get; set; }

    public void AcademyWindowShown() { }

    /// <summary>Closes the guide; false when it wasn't open.</summary>
    public bool EscClose() => false;
}
